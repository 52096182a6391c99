import { mkdir, mkdtemp, readdir, readFile, rm, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { keepBuild } from './keepBuild'

test('a process goes on with its build when another one replaces it, and clears away what killed ones have left', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'builds-'))
  const build = path.join(folder, 'dist')
  async function make(script: string) {
    await rm(build, { recursive: true, force: true })
    await mkdir(path.join(build, 'assets'), { recursive: true })
    await writeFile(path.join(build, 'assets', script), script)
  }
  await make('old.js')
  const former = await keepBuild(build, folder)
  const killed = await keepBuild(build, folder)
  await utimes(killed, 0, 0)

  await make('new.js')
  const latest = await keepBuild(build, folder)
  expect(await readFile(path.join(former, 'assets/old.js'), 'utf8')).toBe('old.js')
  expect(await readdir(path.join(latest, 'assets'))).toEqual(['new.js'])
  expect((await readdir(path.join(folder, 'builds'))).toSorted()).toEqual([former, latest].map((each) => path.basename(each)))
  await rm(folder, { recursive: true })
})
