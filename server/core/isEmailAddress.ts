/** "name@domain". What an address may hold beyond that, only its mail server knows. */
export const isEmailAddress = (text: string) => /^[^\s@,;<>"]+@[^\s@,;<>"]+$/.test(text)
