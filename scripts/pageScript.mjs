import { createHash } from 'node:crypto'
import path from 'node:path'
import { build } from 'vite'
import { root } from './run.mjs'

/**
 * What pages load without the application: the address of each script, and its source.
 * @type {Record<string, string>}
 */
const sources = {
  '/i18n.js': 'src/site/languageScript.ts',
  '/blog/_shared.js': 'src/site/staticPages/sharedScript.ts',
  '/kalkulyator-normo-chasa/calculator.js': 'src/site/staticPages/blocks/calculatorScript.ts',
  '/skachat/downloads.js': 'src/site/staticPages/blocks/downloadsScript.ts',
  '/zakaz-naryad/print.js': 'src/site/staticPages/blocks/printScript.ts',
}

/** @typedef {{ address: string, code: string }} PageScript */

/**
 * @param {string} address
 * @returns {Promise<PageScript | undefined>}
 */
export async function buildPageScript(address) {
  const source = sources[address]
  if (!source) return undefined
  const result = await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry: path.join(root, source), formats: ['iife'], name: 'pageScript' } },
  })
  const [bundle] = [result].flat()
  if (!bundle || !('output' in bundle)) throw new Error(`${source} was not built`)
  return { address, code: bundle.output[0].code }
}

export async function buildPageScripts() {
  const scripts = await Promise.all(Object.keys(sources).map(buildPageScript))
  return scripts.filter((script) => script !== undefined)
}

/**
 * Adds their versions to the scripts' addresses in a page: these change with the content, so that browsers may keep it.
 * @param {string} page
 * @param {PageScript[]} scripts
 */
export const nameVersions = (page, scripts) =>
  scripts.reduce((named, { address, code }) => named.replace(`"${address}"`, `"${address}?v=${createHash('sha256').update(code).digest('hex').slice(0, 8)}"`), page)
