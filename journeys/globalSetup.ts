import { execFileSync, fork } from 'node:child_process'
import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { findFreePort } from '../server/core/findFreePort'
import { makeRunFolder } from '../server/testing/makeRunFolder'

interface SignIn {
  email: string
  password: string
}

declare module 'vitest' {
  export interface ProvidedContext {
    application: { address: string; operator: SignIn; administrator: SignIn; employee: SignIn }
    /** Where the run's one browser listens. */
    browser: string
  }
}

/** A browser, and the application as `npm start` runs it, with the sample shop and a data folder that goes with the run. */
export default async function setup(project: TestProject) {
  const browser = await chromium.launchServer({ executablePath: process.env.CHROMIUM ?? findChromium() })
  project.provide('browser', browser.wsEndpoint())

  const folder = await makeRunFolder('journeys')
  const port = await findFreePort()
  const environment = { ...process.env, PORT: String(port), DATA_DIR: folder, DATABASE_URL: undefined, SUPERADMIN_PASSWORD: undefined, AUTH_REQUEST_LIMIT: '0' }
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
  project.provide('application', { address: `http://localhost:${port}`, operator: operator!, administrator: administrator!, employee: employee! })

  return async function tearDown() {
    service.kill()
    await Promise.all([once(service, 'exit'), browser.close()])
    await rm(folder, { recursive: true })
  }
}

const findChromium = () => execFileSync('/bin/sh', ['-c', 'command -v chromium'], { encoding: 'utf8' }).trim()
