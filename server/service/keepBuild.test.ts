import { mkdir, mkdtemp, readdir, readFile, rm, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { keepBuild } from './keepBuild'

test('processes and open pages go on with their build when another one replaces it, and nothing that is out of use stays', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'builds-'))
  const build = path.join(folder, 'dist')
  async function make(release: string, asset: string) {
    await rm(build, { recursive: true, force: true })
    await mkdir(path.join(build, 'assets'), { recursive: true })
    await writeFile(path.join(build, 'index.html'), release)
    await writeFile(path.join(build, 'assets', asset), asset)
  }
  await make('first', 'long-ago.js')
  const killed = await keepBuild(build, folder)
  await utimes(killed, 0, 0)
  await utimes(path.join(killed, 'assets/long-ago.js'), 0, 0)
  await make('former', 'former.js')
  const former = await keepBuild(build, folder)

  await make('latest', 'latest.js')
  const latest = await keepBuild(build, folder)
  expect(await readFile(path.join(former, 'index.html'), 'utf8')).toBe('former')
  expect((await readdir(path.join(folder, 'builds'))).toSorted()).toEqual([former, latest].map((each) => path.basename(each)))
  for (const kept of [former, latest]) expect((await readdir(path.join(kept, 'assets'))).toSorted()).toEqual(['former.js', 'latest.js'])
  await rm(folder, { recursive: true })
})
