import { parentPort } from 'node:worker_threads'
import { tsImport } from 'tsx/esm/api'

// A worker reads no TypeScript by itself.
const { makeDocx } = await tsImport('./makeDocx.ts', import.meta.url)
const { makePdf } = await tsImport('./makePdf.ts', import.meta.url)
const { makeXlsx } = await tsImport('./makeXlsx.ts', import.meta.url)
const makers = new Map([['pdf', makePdf], ['docx', makeDocx], ['xlsx', makeXlsx]])

parentPort?.on('message', async ({ format, content }) => {
  parentPort?.postMessage(await makers.get(format)(content))
})
