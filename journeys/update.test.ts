import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import pg from 'pg'
import { expect, it } from 'vitest'
import { findFreePort } from '../server/service/findFreePort'
import { makeRunFolder } from '../server/testing/makeRunFolder'
import { openPage } from './openPage'
import { signInOn } from './signIn'

const operator = { email: 'admin@localhost', password: 'first password' }

it('an update answers the save that is under way, and the page that was open then opens its next section', async () => {
  const folder = await makeRunFolder('update')
  const port = String(await findFreePort())
  async function start(buildFolder: string) {
    const script = `import('./scripts/runService.mjs').then(({ runService }) => runService({ buildFolder: ${JSON.stringify(buildFolder)} }))`
    const env = { PATH: process.env.PATH, PORT: port, DATA_DIR: folder, SUPERADMIN_PASSWORD: operator.password }
    const service = spawn(process.execPath, ['--eval', script], { env, stdio: ['ignore', 'ignore', 'inherit', 'ipc'] })
    await once(service, 'message')
    return async function stop() {
      service.kill()
      await once(service, 'exit')
    }
  }
  const stopFormer = await start('dist')
  const page = await openPage({ baseURL: `http://localhost:${port}` })
  await signInOn(page, operator)
  await page.getByRole('link', { name: 'Аккаунты', exact: true }).first().click()
  await page.getByRole('row').getByRole('link').first().click()
  await page.getByLabel('Название').fill('Гараж на Новой')

  const colleague = new pg.Client(await findDatabase(folder))
  await colleague.connect()
  await colleague.query('begin; select from "Account" for update')
  const save = page.waitForRequest((request) => request.method() === 'PUT')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  const reply = (await save).response()
  await expect.poll(async () => (await colleague.query('select from pg_locks where not granted')).rowCount).toBe(1)
  const stopped = stopFormer()
  await colleague.query('commit')
  await colleague.end()
  expect((await reply)?.status()).toBe(200)
  await stopped

  // The next release has other scripts under other names.
  const nextBuild = path.join(folder, 'dist')
  await cp('dist', nextBuild, { recursive: true })
  await rm(path.join(nextBuild, 'assets'), { recursive: true })
  await mkdir(path.join(nextBuild, 'assets'))
  await writeFile(path.join(nextBuild, 'assets/next.js'), '')
  const stopNext = await start(nextBuild)
  // Its code hasn't come beforehand, as that of most others has.
  await page.getByRole('link', { name: 'Дашборд аккаунта' }).first().click()
  await page.getByRole('heading', { name: 'Дашборд' }).waitFor()
  await stopNext()
  await rm(folder, { recursive: true })
})

/** The address of the database that a service runs for itself. */
async function findDatabase(dataFolder: string) {
  const cluster = path.join(dataFolder, 'database/cluster')
  const [, , , port] = (await readFile(path.join(cluster, 'data/postmaster.pid'), 'utf8')).split('\n')
  return `postgres://app:${await readFile(path.join(cluster, 'password'), 'utf8')}@127.0.0.1:${port}/postgres`
}
