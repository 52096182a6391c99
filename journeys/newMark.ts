import { randomInt } from 'node:crypto'

/** Sets the records of a journey apart from those of the others, and of an earlier try of its own. */
export const newMark = () => String(randomInt(100_000, 1_000_000))
