import { useState } from 'react'

/** The keys of the changes that were sent and of which nobody knows yet whether they are stored, by what was sent. */
export type ChangeKeys = Map<string, string>

const keysOfPage: ChangeKeys = new Map()
let present = keysOfPage

/** The keys of whoever is sending at the moment. */
export const keysInUse = () => present

/** Called when a page opens: it shows what is stored, so no earlier change is in doubt any more. */
export const forgetKeysOfPage = () => keysOfPage.clear()

/**
 * The keys of a form, or of a button for one record. They last as long as it does: an equal payment in a form that is
 * opened anew counts as another one.
 */
export const useChangeKeys = () => useState<ChangeKeys>(() => new Map())[0]

/**
 * Requests that `send` makes before it first waits get their keys from these. Later ones get the page's: they follow from a
 * reply that nobody else has had.
 */
export function sendWith<Result>(keys: ChangeKeys, send: () => Result): Result {
  const former = present
  present = keys
  try {
    return send()
  } finally {
    present = former
  }
}

/**
 * The key of a change. A second try, by the browser itself or by the user, gets the same one: by it the back end recognises
 * the change and doesn't make it twice.
 */
export function takeKey(keys: ChangeKeys, sent: string) {
  const key = keys.get(sent) ?? keysOfPage.get(sent) ?? randomKey()
  keys.set(sent, key)
  return key
}

/**
 * Called once a change is stored. Its sender sees that now: if he sends the same again, he means another one. In a form that
 * holds for all that was tried in it; elsewhere on the page another change may still be in doubt.
 */
export function forgetKey(keys: ChangeKeys, sent: string) {
  if (keys !== keysOfPage) keys.clear()
  keysOfPage.delete(sent)
}

// randomUUID is missing where a shop's computer is reached without https.
export const randomKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')
