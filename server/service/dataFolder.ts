import { access, chmod, constants, mkdir, stat } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { settings } from '../core/settings'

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

  await mkdir(folder, { recursive: true, mode: letsServerPass ? 0o711 : 0o700 })
  if (letsServerPass) await chmod(folder, (await stat(folder)).mode | 0o011)
  await access(folder, constants.W_OK | constants.X_OK).catch(() => {
    throw new Error(`The data folder ${folder} belongs to another user. Start as that user, or name another folder in DATA_DIR.`)
  })
  // The uploaded files are nobody else's to list.
  await mkdir(path.join(folder, 'files'), { recursive: true, mode: 0o700 })
  return folder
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
