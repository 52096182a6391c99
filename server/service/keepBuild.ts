import { rmSync } from 'node:fs'
import { copyFile, link, mkdir, readdir, rename, rm, stat, symlink, utimes } from 'node:fs/promises'
import path from 'node:path'
import { newId } from '../tables/ids'

const MINUTE_MS = 60_000
const DAY_MS = 24 * 60 * MINUTE_MS
/** So long after its last sign of life a process counts as killed. */
const SILENCE_MS = 10 * MINUTE_MS
/** Nobody leaves a page open for longer than this. */
const ASSET_MS = 30 * DAY_MS

/**
 * Keeps a copy of the build for as long as this process runs, because the next build replaces the files. The copy consists
 * of links, which take no room, unless the folders lie on different disks. Its assets go into one lasting folder with those of
 * other builds: a page asks for them as long as it is open, whatever runs by then.
 */
export async function keepBuild(buildFolder: string, dataFolder: string) {
  const builds = path.join(dataFolder, 'builds')
  const assets = path.join(dataFolder, 'assets')
  await discardUnused(builds, SILENCE_MS)
  await discardUnused(assets, ASSET_MS)
  const kept = path.join(builds, newId())
  const remove = () => rmSync(kept, { recursive: true, force: true })
  try {
    await copyFolder(buildFolder, kept)
    await moveAssets(path.join(kept, 'assets'), assets)
  } catch (error) {
    // On a full disk the shops can still do most of their work.
    console.warn(`The build can't be kept, and pages that are open will break once the next one is made: ${(error as Error).message}`)
    remove()
    return buildFolder
  }
  process.once('exit', remove)
  setInterval(() => markAsUsed(kept), MINUTE_MS).unref()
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

/** Moves the files of a folder into the lasting one, which takes its place. Their names tell their content, so none gets lost. */
async function moveAssets(folder: string, lasting: string) {
  await mkdir(lasting, { recursive: true })
  const names = await readdir(folder)
  for (const name of names) {
    await markAsUsed(path.join(folder, name))
    await rename(path.join(folder, name), path.join(lasting, name))
  }
  await rm(folder, { recursive: true })
  await symlink(path.relative(path.dirname(folder), lasting), folder)
  setInterval(() => names.forEach((name) => markAsUsed(path.join(lasting, name))), DAY_MS).unref()
}

/** Shows other processes that a file or folder is in use. */
const markAsUsed = (item: string) => utimes(item, new Date(), new Date()).catch(() => {})

/** Clears away what no process has used for so long: otherwise it would fill the disk. */
async function discardUnused(folder: string, silenceMs: number) {
  for (const name of await readdir(folder).catch(() => [])) {
    const item = path.join(folder, name)
    const { mtimeMs } = await stat(item).catch(() => ({ mtimeMs: Infinity }))
    if (mtimeMs < Date.now() - silenceMs) await rm(item, { recursive: true, force: true })
  }
}
