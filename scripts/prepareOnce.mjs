import { rmSync } from 'node:fs'
import { mkdir, stat, utimes } from 'node:fs/promises'
import path from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { root } from './run.mjs'

/** Exists while something is being prepared, and has room for what isn't complete yet. */
const workshop = path.join(root, '.preparing')
/** So long after its last sign of life a process counts as killed. */
const SILENCE_MS = 5000

/**
 * Prepares what the application needs to run, unless it is there. Of two processes that start together in one checkout the
 * second waits for what the first makes.
 * @param {() => Promise<boolean>} isThere
 * @param {(workshop: string) => Promise<void>} prepare
 */
export async function prepareOnce(isThere, prepare) {
  if (await isThere()) return
  for (let isTold = false; !(await enter()); isTold = true) {
    if (!isTold) console.log('Waiting for another process that prepares the application…')
    await wait(200)
  }
  process.once('exit', leave)
  const signs = setInterval(() => utimes(workshop, new Date(), new Date()).catch(() => {}), 1000)
  if (!(await isThere())) await prepare(workshop)
  clearInterval(signs)
  process.off('exit', leave)
  leave()
}

async function enter() {
  try {
    await mkdir(workshop)
    return true
  } catch (error) {
    const { code, message } = /** @type {NodeJS.ErrnoException} */ (error)
    if (code !== 'EEXIST') {
      console.error(`The application isn't built, and can't be: ${message}. Run "npm run build" as the user whom the folder belongs to.`)
      process.exit(1)
    }
    const { mtimeMs } = await stat(workshop).catch(() => ({ mtimeMs: Infinity }))
    if (mtimeMs < Date.now() - SILENCE_MS) leave()
    return false
  }
}

const leave = () => rmSync(workshop, { recursive: true, force: true })
