/**
 * How many requests of one shop run at once. Most take some milliseconds, so that is enough for its people, and leaves the
 * other shops most of the database's connections.
 */
const MOST_REQUESTS = 3

interface Line {
  running: number
  waiting: (() => void)[]
}

const lines = new Map<string, Line>()

/**
 * Runs only so many tasks of one asker at the same time: whoever asks for a lot at once waits for himself, and nobody else
 * does.
 */
export async function inTurn<Result>(asker: string, run: () => Promise<Result>, mostAtOnce = MOST_REQUESTS): Promise<Result> {
  const line = lines.get(asker) ?? { running: 0, waiting: [] }
  lines.set(asker, line)
  if (line.running < mostAtOnce) line.running++
  else await new Promise<void>((start) => line.waiting.push(start))
  try {
    return await run()
  } finally {
    const next = line.waiting.shift()
    if (next) next()
    else if (--line.running === 0) lines.delete(asker)
  }
}
