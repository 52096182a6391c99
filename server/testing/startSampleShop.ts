import { fork } from 'node:child_process'
import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import path from 'node:path'
import { findFreePort } from '../service/findFreePort'
import { makeRunFolder } from './makeRunFolder'

export interface SignIn {
  email: string
  password: string
}

/** Runs the application as `npm start` does, with the sample shop and a data folder that goes with the run. */
export async function startSampleShop(name: string, timeZone?: string) {
  const folder = await makeRunFolder(name)
  const port = await findFreePort()
  const unset = { PUBLIC_ORIGIN: undefined, DATABASE_URL: undefined, SUPERADMIN_PASSWORD: undefined, MAIL_OUTBOX: undefined, TIME_ZONE: timeZone }
  const environment = { ...process.env, ...unset, PORT: String(port), DATA_DIR: folder, AUTH_REQUEST_LIMIT: '0' }
  const service = fork('scripts/start.mjs', { env: environment, silent: true })
  const answers = once(service, 'message')

  const [operator, administrator, employee] = await new Promise<SignIn[]>((resolve, reject) => {
    let printed = ''
    const read = (text: Buffer) => {
      printed += text
      const signIns = [...printed.matchAll(/: (\S+@\S+) +(\S+)\n/g)].map(([, email = '', password = '']) => ({ email, password }))
      if (signIns.length === 3) resolve(signIns)
    }
    service.stdout?.on('data', read)
    service.stderr?.on('data', read)
    service.once('exit', () => reject(new Error(`The application didn't start:\n${printed}`)))
  })
  await answers

  async function stop() {
    service.kill()
    await once(service, 'exit')
    await rm(folder, { recursive: true })
  }
  return { address: `http://localhost:${port}`, outbox: path.join(folder, 'letters'), operator: operator!, administrator: administrator!, employee: employee!, stop }
}
