import type { ServerResponse } from 'node:http'
import { getHeapStatistics } from 'node:v8'

/** With the records around it a letter takes three or four bytes: all replies together fill a quarter of the memory. */
const MOST_LETTERS = getHeapStatistics().heap_size_limit / 16

/** The replies that are being made or sent, with the letters that they hold in the memory. */
const openReplies = new Map<ServerResponse, number>()
let allLetters = 0

/**
 * Notes how much a reply holds until it has gone. When all hold too much together, the largest of those that wait for their
 * readers is broken off: otherwise whoever asks for a lot and reads nothing could end the process.
 */
export function countLetters(reply: ServerResponse, letters: number) {
  if (reply.destroyed) return
  if (!openReplies.has(reply)) reply.once('close', () => forget(reply))
  allLetters += letters - (openReplies.get(reply) ?? 0)
  openReplies.set(reply, letters)
  while (allLetters > MOST_LETTERS) breakOffLargest()
}

function breakOffLargest() {
  const waiting = [...openReplies].filter(([reply]) => reply.headersSent)
  const [[largest]] = (waiting.length ? waiting : [...openReplies]).toSorted(([, a], [, b]) => b - a) as [[ServerResponse, number]]
  forget(largest)
  largest.destroy()
}

function forget(reply: ServerResponse) {
  allLetters -= openReplies.get(reply) ?? 0
  openReplies.delete(reply)
}
