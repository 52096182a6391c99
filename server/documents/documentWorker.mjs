import { parentPort } from 'node:worker_threads'
import { tsImport } from 'tsx/esm/api'

// A worker reads no TypeScript by itself.
const { makeDocx } = await tsImport('./makeDocx.ts', import.meta.url)
const { makePdf } = await tsImport('./makePdf.ts', import.meta.url)

parentPort?.on('message', async ({ format, document }) => {
  parentPort?.postMessage(await (format === 'pdf' ? makePdf(document) : makeDocx(document)))
})
