import { inflateRawSync, inflateSync } from 'node:zlib'

/** The text of a DOCX, a line for each paragraph. */
export function readDocxText(file: Buffer) {
  const xml = unpackFile(file, 'word/document.xml').toString()
  const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' }
  return xml
    .replace(/<w:br\/>|<\/w:p>/g, '\n')
    .replace(/<w:tab\/>/g, ' ')
    .replace(/<[^>]+>/g, '')
    .replace(/&(\w+);/g, (_, name: string) => signs[name]!)
}

function unpackFile(archive: Buffer, name: string) {
  const header = archive.indexOf(name) - 30
  const start = header + 30 + archive.readUInt16LE(header + 26) + archive.readUInt16LE(header + 28)
  return inflateRawSync(archive.subarray(start, start + archive.readUInt32LE(header + 18)))
}

/** The text of a PDF as it is drawn, without line ends. Letters stand there as numbers, which each font explains. */
export function readPdfText(file: Buffer) {
  const objects = new Map([...file.toString('latin1').matchAll(/(\d+) 0 obj\n(.*?)\nendobj/gs)].map(([, id, content]) => [id!, content!]))
  const unpack = (id: string) => inflateSync(Buffer.from(/stream\n(.*)\nendstream/s.exec(objects.get(id)!)![1]!, 'latin1')).toString('latin1')
  const readLetters = (fontId: string) => {
    const [, mapId] = /\/ToUnicode (\d+)/.exec(objects.get(fontId)!)!
    const letters = [...unpack(mapId!).matchAll(/\[(.*?)\]/g)].flatMap(([, range]) => range!.match(/<.*?>/g)!)
    return letters.map((codes) => Buffer.from(codes.replace(/[^\w]/g, ''), 'hex').swap16().toString('utf16le'))
  }
  const drawPage = (page: string) => {
    const [, contentId, resourcesId] = /\/Contents (\d+) 0 R\n\/Resources (\d+)/.exec(page)!
    const fonts = new Map([...objects.get(resourcesId!)!.matchAll(/\/(F\d+) (\d+) 0 R/g)].map(([, name, id]) => [name!, readLetters(id!)]))
    let letters: string[] = []
    return [...unpack(contentId!).matchAll(/\/(F\d+) [\d.]+ Tf|<(\w+)>/g)]
      .map(([, font, codes]) => {
        if (font) letters = fonts.get(font)!
        return codes?.replace(/.{4}/g, (code) => letters[parseInt(code, 16)]!) ?? ''
      })
      .join('')
  }
  return [...objects.values()].filter((content) => content.includes('/Type /Page\n')).map(drawPage).join('\n')
}
