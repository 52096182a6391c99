import { rmSync } from 'node:fs'
import { copyFile, link, mkdir, readdir, rm, stat, utimes } from 'node:fs/promises'
import path from 'node:path'
import { newId } from '../tables/ids'

const MINUTE_MS = 60_000
/** So long after its last sign of life a process counts as killed. */
const SILENCE_MS = 10 * MINUTE_MS

/**
 * Keeps a copy of the build for as long as this process runs: the next build replaces the files, and pages that are open
 * would lack their scripts. The copy consists of links, which take no room, unless the folders lie on different disks.
 */
export async function keepBuild(buildFolder: string, dataFolder: string) {
  const builds = path.join(dataFolder, 'builds')
  await discardLeftovers(builds)
  const kept = path.join(builds, newId())
  const remove = () => rmSync(kept, { recursive: true, force: true })
  try {
    await copyFolder(buildFolder, kept)
  } catch (error) {
    // On a full disk the shops can still do most of their work.
    console.warn(`The build can't be kept, and pages that are open will break once the next one is made: ${(error as Error).message}`)
    remove()
    return buildFolder
  }
  process.once('exit', remove)
  // Shows other processes that the copy is in use.
  setInterval(() => utimes(kept, new Date(), new Date()).catch(() => {}), MINUTE_MS).unref()
  return kept
}

async function copyFolder(folder: string, copy: string) {
  for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue
    const file = path.join(entry.parentPath, entry.name)
    const target = path.join(copy, path.relative(folder, file))
    await mkdir(path.dirname(target), { recursive: true })
    await link(file, target).catch(() => copyFile(file, target))
  }
}

/** Removes the builds of processes that were killed: one that is killed and started again and again would fill the disk. */
async function discardLeftovers(builds: string) {
  for (const name of await readdir(builds).catch(() => [])) {
    const build = path.join(builds, name)
    const { mtimeMs } = await stat(build).catch(() => ({ mtimeMs: Infinity }))
    if (mtimeMs < Date.now() - SILENCE_MS) await rm(build, { recursive: true, force: true })
  }
}
