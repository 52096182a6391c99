/*
 * Installs the packages before tsx is imported, because tsx runs the TypeScript program.
 */
import { installPackages } from './installPackages.mjs'

await installPackages()
const { tsImport } = await import('tsx/esm/api')
await tsImport('./texts/texts.ts', import.meta.url)
