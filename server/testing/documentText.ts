import { inflateRawSync, inflateSync } from 'node:zlib'

/** The text of a DOCX, a line for each paragraph. */
export function readDocxText(file: Buffer) {
  const xml = unpackFile(file, 'word/document.xml')
  return readSigns(
    xml
      .replace(/<w:br\/>|<\/w:p>/g, '\n')
      .replace(/<w:tab\/>/g, ' ')
      .replace(/<[^>]+>/g, ''),
  )
}

const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' }
const readSigns = (xml: string) => xml.replace(/&(\w+);/g, (_, name: string) => signs[name]!)

function unpackFile(archive: Buffer, name: string) {
  const header = archive.indexOf(name) - 30
  const start = header + 30 + archive.readUInt16LE(header + 26) + archive.readUInt16LE(header + 28)
  return inflateRawSync(archive.subarray(start)).toString()
}

/** The rows of an XLSX's sheet: texts, numbers, and dates as their cells show them. A formula makes it fail. */
export function readSheet(file: Buffer, number: number) {
  const texts = [...unpackFile(file, 'xl/sharedStrings.xml').matchAll(/<t[^>]*>(.*?)<\/t>/gs)].map(([, text]) => readSigns(text!))
  const styles = unpackFile(file, 'xl/styles.xml')
  const dateFormats = [...styles.matchAll(/numFmtId="(\d+)" formatCode="[^"]*yy/g)].map(([, id]) => id)
  const areDates = [...styles.matchAll(/<xf (?:numFmtId="(\d+)")?/g)].map(([, id]) => dateFormats.includes(id))
  const readCell = ([, style, type, content]: string[]) => {
    const value = Number(/^<v>([-\d.e]+)<\/v>$/.exec(content!)![1])
    if (type === 's') return texts[value]
    return areDates[Number(style)] ? new Date(Math.round((value - DAYS_TO_1970) * DAY)).toISOString().slice(0, 16) : value
  }
  const rows = unpackFile(file, `xl/worksheets/sheet${number}.xml`).match(/<row.*?(?:\/>|<\/row>)/gs) ?? []
  return rows.map((row) => [...row.matchAll(/<c r="\w+"(?: s="(\d+)")?(?: t="(\w+)")?>(.*?)<\/c>/gs)].map((cell) => readCell(cell as string[])))
}

const DAY = 24 * 60 * 60 * 1000
const DAYS_TO_1970 = 25_569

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
