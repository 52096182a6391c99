import { rmSync } from 'node:fs'
import { copyFile, link, mkdir, readdir, rm, stat, utimes } from 'node:fs/promises'
import path from 'node:path'
import { newId } from '../tables/ids'

const HOUR_MS = 3_600_000
const DAY_MS = 24 * HOUR_MS

/**
 * Keeps a copy of the build for as long as this process runs: the next build replaces the files, and pages that are open
 * would lack their scripts. The copy consists of links, which take no room, unless the folders lie on different disks.
 */
export async function keepBuild(buildFolder: string, dataFolder: string) {
  const builds = path.join(dataFolder, 'builds')
  await discardLeftovers(builds)
  const kept = path.join(builds, newId())
  process.once('exit', () => rmSync(kept, { recursive: true, force: true }))
  for (const entry of await readdir(buildFolder, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue
    const file = path.join(entry.parentPath, entry.name)
    const copy = path.join(kept, path.relative(buildFolder, file))
    await mkdir(path.dirname(copy), { recursive: true })
    await link(file, copy).catch(() => copyFile(file, copy))
  }
  // Shows other processes that the copy is in use.
  setInterval(() => utimes(kept, new Date(), new Date()).catch(() => {}), HOUR_MS).unref()
  return kept
}

/** Removes the builds of processes that were killed. */
async function discardLeftovers(builds: string) {
  for (const name of await readdir(builds).catch(() => [])) {
    const build = path.join(builds, name)
    const { mtimeMs } = await stat(build).catch(() => ({ mtimeMs: Infinity }))
    if (mtimeMs < Date.now() - DAY_MS) await rm(build, { recursive: true, force: true })
  }
}
