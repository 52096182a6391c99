import type { Outcome } from '../../core/outcomeOf'

/** Why a form isn't stored. Without an error it is incomplete, and its fields say so. */
export type FormFailure = Pick<Outcome<unknown>, 'error' | 'status'>

/** By form, why what it has sent last isn't stored; undefined once it is. */
export const submissions = new WeakMap<HTMLFormElement, Promise<FormFailure | undefined>>()

/** Sends a form from outside, or waits for it where that is under way. */
export function sendForm(form: HTMLFormElement) {
  form.requestSubmit()
  return submissions.get(form)
}
