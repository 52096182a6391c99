/** Few beside the connections to the database, and enough for the people of a shop: most answers take some milliseconds. */
const MOST_AT_ONCE = 3

interface Line {
  running: number
  waiting: (() => void)[]
}

const lines = new Map<string, Line>()

/** Does what a shop asks for, a little at a time: whoever asks for a lot at once waits for himself, and nobody else does. */
export async function inTurn<Result>(shop: string, run: () => Promise<Result>): Promise<Result> {
  const line = lines.get(shop) ?? { running: 0, waiting: [] }
  lines.set(shop, line)
  if (line.running < MOST_AT_ONCE) line.running++
  else await new Promise<void>((start) => line.waiting.push(start))
  try {
    return await run()
  } finally {
    const next = line.waiting.shift()
    if (next) next()
    else if (--line.running === 0) lines.delete(shop)
  }
}
