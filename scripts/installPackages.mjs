import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { root, runOrFail } from './run.mjs'

/** Installs what the lock file names, unless it is there already. */
export async function installPackages({ withTestTools = false } = {}) {
  const [wanted, installed] = await Promise.all([readPackages('package-lock.json'), readPackages('node_modules/.package-lock.json')])
  const isInstalled = Object.entries(wanted)
    .filter(([folder, { optional, devOptional, dev }]) => folder && !optional && !devOptional && (withTestTools || !dev))
    .every(([folder, { version }]) => installed[folder]?.version === version)
  if (isInstalled) return

  console.log('Installing packages…')
  // Asked to end, npm would go on for a while, in the way of the next start.
  await runOrFail('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error', ...(withTestTools ? ['--include=dev'] : [])], { endWith: 'KILL' })
}

/**
 * @param {string} lockFile
 * @returns {Promise<Record<string, { version: string, optional?: boolean, dev?: boolean, devOptional?: boolean }>>}
 */
async function readPackages(lockFile) {
  const text = await readFile(path.join(root, lockFile), 'utf8').catch(() => '{ "packages": {} }')
  return JSON.parse(text).packages
}
