/** Two letters for the avatar, the surname's first; of people without a name, the first letter of their address. */
export function userInitials(firstName = '', lastName = '', email = ''): string {
  const initials = firstLetter(lastName) + firstLetter(firstName)
  return (initials || firstLetter(email) || '?').toUpperCase()
}

function firstLetter(text: string) {
  const [letter = ''] = text.trim()
  return letter
}
