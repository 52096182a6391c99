import { access, chmod, constants, mkdir, stat } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { settings } from '../core/settings'
import { NOBODY } from './postgresFolder'

const checkout = fileURLToPath(new URL('../..', import.meta.url)).replace(/\/$/, '')

/** The folder that keeps everything from one start to the next: DATA_DIR, else "data" in the checkout. */
export async function openDataFolder() {
  // Under root the embedded database server runs as an unprivileged user, who has to pass through.
  const letsServerPass = process.getuid?.() === 0 && !settings.databaseUrl
  let folder = settings.dataFolder ?? path.join(checkout, 'data')

  const closedParent = letsServerPass && (await findClosedParent(folder))
  if (closedParent && settings.dataFolder) {
    throw new Error(`The database server can't reach DATA_DIR ${folder}, because only its owner may enter ${closedParent}. Choose another folder.`)
  }
  if (closedParent) {
    folder = path.join('/var/lib', `korvalis${checkout.replaceAll('/', '-')}`)
    console.log(`The data lies in ${folder}, because only its owner may enter ${closedParent}.`)
  }

  await openFolder(folder, 'DATA_DIR', letsServerPass ? 0o711 : 0o700)
  if (letsServerPass) await chmod(folder, (await stat(folder)).mode | 0o011)
  // The uploaded files are nobody else's to list.
  const files = path.join(folder, 'files')
  await openFolder(files, 'DATA_DIR', 0o700)
  const { uid } = await stat(files)
  // Some network drives show root's own files as nobody's.
  if (process.getuid?.() === 0 && uid && uid !== NOBODY) {
    throw new Error(`${files} belongs to user ${uid}, who couldn't read what root adds. Start as that user, or give root the folder: chown -R root "${folder}"`)
  }
  return folder
}

/** Makes sure of a folder that a setting names: it would otherwise fail whoever first needs it. */
export async function openFolder(folder: string, setting: string, mode?: number) {
  try {
    await mkdir(folder, { recursive: true, mode })
    await access(folder, constants.R_OK | constants.W_OK | constants.X_OK)
  } catch (error) {
    throw new Error(`The folder ${folder} can't be used: ${(error as Error).message}. Start as the user whom it belongs to, or name another one in ${setting}.`)
  }
}

async function findClosedParent(folder: string): Promise<string | undefined> {
  const parent = path.dirname(folder)
  if (parent === folder) return undefined
  const isClosed = await stat(parent).then(
    ({ mode }) => !(mode & 0o001),
    () => false, // Not made yet: it will be open.
  )
  return isClosed ? parent : findClosedParent(parent)
}
