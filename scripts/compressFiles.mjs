import { readdir, readFile, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

/** The files that get smaller: fonts and pictures are compressed already. */
const gains = /\.(js|css|svg|json|md|txt|xml)$/
/** Larger files are compressed less thoroughly: the best quality would take seconds and gain little. */
const LARGE_BYTES = 1_000_000

/**
 * Puts compressed copies beside the files of a folder, which the service sends in their place. Browsers take Brotli over
 * https alone: on a shop's own network gzip stands in.
 * @param {string} folder
 */
export async function compressFiles(folder) {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const files = entries.filter((entry) => entry.isFile() && gains.test(entry.name)).map((entry) => path.join(entry.parentPath, entry.name))
  await Promise.all(
    files.map(async (file) => {
      const content = await readFile(file)
      const params = { [constants.BROTLI_PARAM_QUALITY]: content.length > LARGE_BYTES ? 9 : 11 }
      await writeFile(`${file}.br`, await promisify(brotliCompress)(content, { params }))
      await writeFile(`${file}.gz`, await promisify(gzip)(content, { level: 9 }))
    }),
  )
}
