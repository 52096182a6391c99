import { copyFile, readFile, rename } from 'node:fs/promises'
import path from 'node:path'
import { prepareOnce } from './prepareOnce.mjs'
import { root, runOrFail } from './run.mjs'

/** Installs what the lock file names, unless it is there already. */
export const installPackages = ({ withTestTools = false } = {}) => prepareOnce(() => arePackagesThere(withTestTools), (workshop) => replacePackages(workshop, withTestTools))

/** @param {boolean} withTestTools */
async function arePackagesThere(withTestTools) {
  const [wanted, installed] = await Promise.all([readPackages('package-lock.json'), readPackages('node_modules/.package-lock.json')])
  return Object.entries(wanted)
    .filter(([folder, { optional, devOptional, dev }]) => folder && !optional && !devOptional && (withTestTools || !dev))
    .every(([folder, { version }]) => installed[folder]?.version === version)
}

/**
 * Installs aside and takes the new packages once all are there: without the network the former ones stay, and with them the
 * release before.
 * @param {string} workshop
 * @param {boolean} withTestTools
 */
async function replacePackages(workshop, withTestTools) {
  console.log('Installing packages…')
  for (const file of ['package.json', 'package-lock.json']) await copyFile(path.join(root, file), path.join(workshop, file))
  const options = ['--no-audit', '--no-fund', '--loglevel=error', ...(withTestTools ? ['--include=dev'] : [])]
  // Asked to end, npm would go on for a while, in the way of the next start.
  await runOrFail('npm', ['ci', '--prefix', workshop, ...options], { endWith: 'KILL' })
  const packages = path.join(root, 'node_modules')
  await rename(packages, path.join(workshop, 'former')).catch(() => {}) // There are none at the first start.
  await rename(path.join(workshop, 'node_modules'), packages)
}

/**
 * @param {string} lockFile
 * @returns {Promise<Record<string, { version: string, optional?: boolean, dev?: boolean, devOptional?: boolean }>>}
 */
async function readPackages(lockFile) {
  const text = await readFile(path.join(root, lockFile), 'utf8').catch(() => '{ "packages": {} }')
  return JSON.parse(text).packages
}
