/** By form, whether all is stored that was sent last. */
export const submissions = new WeakMap<HTMLFormElement, Promise<boolean>>()

/** Sends a form from outside, or waits for it where that is under way. Says whether it is stored. */
export async function sendForm(form: HTMLFormElement) {
  form.requestSubmit()
  return (await submissions.get(form)) ?? false
}
