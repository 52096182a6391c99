import { execFile } from 'node:child_process'
import { chmod, copyFile, mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { promisify } from 'node:util'
import { afterAll, beforeAll, expect, test } from 'vitest'

/** Like the real one it fails without the network, and takes its time. */
const npm = `#!/bin/sh
[ -e offline ] && exit 1
sleep 0.3
mkdir "$3/node_modules"
cp "$3/package-lock.json" "$3/node_modules/.package-lock.json"
echo installed >> log`

const lockFile = (version: string) => JSON.stringify({ packages: { 'node_modules/package': { version } } })

let checkout: string
const inCheckout = (file: string) => path.join(checkout, file)
const installed = () => readFile(inCheckout('node_modules/.package-lock.json'), 'utf8')

beforeAll(async () => {
  checkout = await mkdtemp(path.join(tmpdir(), 'checkout-'))
  for (const folder of ['scripts', 'node_modules', 'bin']) await mkdir(inCheckout(folder))
  for (const script of ['installPackages', 'prepareOnce', 'run']) await copyFile(`scripts/${script}.mjs`, inCheckout(`scripts/${script}.mjs`))
  await writeFile(inCheckout('package.json'), '{}')
  await writeFile(inCheckout('package-lock.json'), lockFile('new'))
  await writeFile(inCheckout('node_modules/.package-lock.json'), lockFile('former'))
  await writeFile(inCheckout('bin/npm'), npm)
  await chmod(inCheckout('bin/npm'), 0o755)
})
afterAll(() => rm(checkout, { recursive: true }))

const install = () =>
  promisify(execFile)(process.execPath, ['--eval', `import('./scripts/installPackages.mjs').then(({ installPackages }) => installPackages())`], {
    cwd: checkout,
    env: { PATH: `${inCheckout('bin')}:${process.env.PATH}` },
  })

test('an update without the network leaves the packages of the release before', async () => {
  await writeFile(inCheckout('offline'), '')
  await expect(install()).rejects.toThrow('has failed')
  expect(await installed()).toBe(lockFile('former'))
  await rm(inCheckout('offline'))
})

test('of two processes that start together one installs', async () => {
  await Promise.all([install(), install()])
  expect(await installed()).toBe(lockFile('new'))
  expect(await readFile(inCheckout('log'), 'utf8')).toBe('installed\n')
})
