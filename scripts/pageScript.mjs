import { createHash } from 'node:crypto'
import path from 'node:path'
import { build } from 'vite'
import { root } from './run.mjs'

/**
 * Makes /i18n.js, which every page loads in its head. Its address changes with its content, so that browsers may keep it.
 * @returns {Promise<{ code: string, address: string }>}
 */
export async function buildPageScript() {
  const result = await build({
    root,
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry: path.join(root, 'src/i18n/pageScript.ts'), formats: ['iife'], name: 'pageScript' } },
  })
  const [bundle] = [result].flat()
  if (!bundle || !('output' in bundle)) throw new Error('The page script was not built')
  const { code } = bundle.output[0]
  return { code, address: `/i18n.js?v=${createHash('sha256').update(code).digest('hex').slice(0, 8)}` }
}
