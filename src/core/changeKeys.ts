import { useState } from 'react'

/** By what was sent, the keys that it bore, as long as nobody knows whether it is stored. */
export type ChangeKeys = Map<string, string>

const keysOfPage: ChangeKeys = new Map()
let present = keysOfPage

/** Of whoever is sending at the moment. */
export const keysInUse = () => present

/** The page has opened, and shows what is stored. */
export const forgetKeysOfPage = () => keysOfPage.clear()

/** Those of a form, or of a button for one record. They go with it: an equal payment in a form opened anew is another one. */
export const useChangeKeys = () => useState<ChangeKeys>(() => new Map())[0]

/**
 * What `send` asks for at once bears one of these keys. All that it asks for later bears one of the page's: it follows from
 * a reply that nobody else has had.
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
 * By its key the back end knows a change that it gets again, from the browser itself or from somebody who tries once more,
 * and doesn't make it twice.
 */
export function takeKey(keys: ChangeKeys, sent: string) {
  const key = keys.get(sent) ?? keysOfPage.get(sent) ?? randomKey()
  keys.set(sent, key)
  return key
}

// randomUUID is missing where a shop's computer is reached without https.
export const randomKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-')
