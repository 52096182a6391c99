import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { expect, it } from 'vitest'

it('folders never import each other in a circle', () => {
  const imports = collectImports()
  const folders = [...imports.keys()].filter((place) => place.endsWith('/'))
  expect(folders.map((folder) => findCircle(folder, imports)).filter(Boolean)).toEqual([])
})

/** What each folder imports of those beside it, and through which file. Files that lie beside folders count as well. */
type Imports = Map<string, Map<string, string>>

function collectImports(): Imports {
  const files = ['src', 'server', 'records'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`).filter((file) => /(?<!\.(test|bench))\.tsx?$/.test(file)),
  )
  const withoutEnding = new Map(files.map((file) => [file.replace(/\.tsx?$/, ''), file]))
  const imports: Imports = new Map()
  for (const file of files) {
    for (const [, address = ''] of readFileSync(file, 'utf8').matchAll(/\b(?:from|import) ?\(?'(\.[^']+)'/g)) {
      const imported = withoutEnding.get(path.posix.join(path.posix.dirname(file), address))
      if (!imported) continue
      const [place, target] = placesOf(file, imported)
      if (!imports.has(place)) imports.set(place, new Map())
      imports.get(place)!.set(target, file)
    }
  }
  return imports
}

/** The two in the innermost folder that holds both: "src/ui/forms/" and "src/ui/Card.tsx". */
function placesOf(...files: [string, string]): [string, string] {
  const [parts, others] = files.map((file) => file.split(/(?<=\/)/)) as [string[], string[]]
  const fork = parts.findIndex((part, at) => part !== others[at]) + 1
  return [parts.slice(0, fork).join(''), others.slice(0, fork).join('')]
}

/** The files through which the folder comes back to itself the shortest way. */
function findCircle(folder: string, imports: Imports): string[] | undefined {
  const ways = [{ place: folder, files: [] as string[] }]
  const known = new Set<string>()
  for (const { place, files } of ways) {
    for (const [target, file] of imports.get(place) ?? []) {
      if (target === folder) return [...files, file]
      if (!known.has(target)) ways.push({ place: target, files: [...files, file] })
      known.add(target)
    }
  }
  return undefined
}
