import { mkdir, readdir, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'

/** A folder for the data of this test run. Those of runs that were ended by force go now. */
export async function makeRunFolder(name: string) {
  for (const folder of await readdir(tmpdir())) {
    const [, run] = folder.match(`^${name}-(\\d+)$`) ?? []
    if (run && !isRunning(Number(run))) await rm(path.join(tmpdir(), folder), { recursive: true, force: true })
  }
  const folder = path.join(tmpdir(), `${name}-${process.pid}`)
  await mkdir(folder, { mode: 0o700 })
  return folder
}

function isRunning(processId: number) {
  try {
    return process.kill(processId, 0)
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}
