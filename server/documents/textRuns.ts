import bidiFactory from 'bidi-js'
import { type Font, openSync } from 'fontkit'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Run } from 'pdfmake'
import { printable } from './typography'

const { resolve } = createRequire(import.meta.url)
const openFont = (file: string) => openSync(resolve(file))
const openArabic = (weight: number) => openFont(`@fontsource/ibm-plex-sans-arabic/files/ibm-plex-sans-arabic-arabic-${weight}-normal.woff`)
const textFont = openFont('@expo-google-fonts/ibm-plex-sans/400Regular/IBMPlexSans_400Regular.ttf')

/** Opened once: a font that each document opened anew would cost two thirds of its time. */
const mainFaces: Record<string, Record<'normal' | 'bold', Font>> = {
  Text: { normal: textFont, bold: openFont('@expo-google-fonts/ibm-plex-sans/600SemiBold/IBMPlexSans_600SemiBold.ttf') },
  Arabic: { normal: openArabic(400), bold: openArabic(600) },
}
/** By name. Slices join them when a text needs them. */
export const faces = { ...mainFaces }

/** From ranges as style sheets write them: U+5d0-5ea,U+20aa */
const signsIn = (ranges: string) => ranges.replace(/[U+,]*([\da-f]+)/gi, '\\u{$1}')
const otherSign = new RegExp(`[^\\n\\u200b${signsIn(textFont.characterSet.map((code) => code.toString(16)).join())}]`, 'u')

/** Faces for all other letters come in slices, as websites load them: the Chinese one has a hundred. */
const slices = ['armenian', 'georgian', 'hebrew', 'devanagari', 'sc'].flatMap((script) => {
  const family = `@fontsource-variable/noto-sans-${script}`
  const rules = readFileSync(resolve(`${family}/wght.css`), 'utf8').matchAll(/url\(\.(.+?)\).+?unicode-range: (.+?);/gs)
  return Array.from(rules, ([, file, ranges]) => ({ face: family + file, signs: new RegExp(`[${signsIn(ranges!)}]`, 'u') }))
})

function openSlice(file: string) {
  const font = openFont(file)
  // The library takes fonts of one name for the same.
  const weigh = (wght: number) => Object.defineProperty(font.getVariation({ wght }), 'postscriptName', { value: `${font.postscriptName}-${wght}` })
  return { normal: weigh(400), bold: weigh(600) }
}

/** They take 2 to 4 MB each, and a hundredth of a second to open. A page of Chinese needs about thirty. */
const MOST_SLICES_KEPT = 40

/** Between two documents, so that a worker's memory doesn't fill up with fonts. */
export function closeSlices() {
  const open = Object.keys(faces).filter((face) => !(face in mainFaces))
  if (open.length > MOST_SLICES_KEPT) for (const face of open) delete faces[face]
}

const emoji = /[\p{Extended_Pictographic}\p{Emoji_Component}]/u

/** No face has emoji: they are left out. Other signs that none has become a box, so that nobody takes the rest for the whole. */
function findFace(sign: string) {
  if (!otherSign.test(sign)) return 'Text'
  const has = (face: string) => (faces[face] ??= openSlice(face)).normal.hasGlyphForCodePoint(sign.codePointAt(0)!)
  const face = has('Arabic') ? 'Arabic' : slices.find((slice) => slice.signs.test(sign) && has(slice.face))?.face
  return face ?? (emoji.test(sign) ? undefined : 'Text')
}

/**
 * Without places to break it, the library would look for the line ends in a word of thousands of signs until its memory is full.
 * Chinese breaks nearly everywhere.
 */
const breakEndlessWords = (text: string) => text.replace(/[^\s\p{Ideographic}]{200,}/gu, (word) => word.replace(/.{10}/gu, '$&\u200b'))

/** Signs that no face has, and the nearest that one has. */
const nearestSigns: Record<string, string> = { '☐': '□', '☑': '✓', '☒': '×', '⌀': 'Ø' }

const bidi = bidiFactory()

/** A text in runs of one face and one direction. */
export function write(typed: string): Run[] {
  const signs = breakEndlessWords(printable(typed)).replace(/[☐☑☒⌀]/g, (sign) => nearestSigns[sign]!)
  if (!otherSign.test(signs)) return [{ text: signs, font: 'Text' }]
  const { levels } = bidi.getEmbeddingLevels(signs)
  // A telephone number or a sum is one whole: its groups would turn round among leftward words.
  for (const { 0: figures, index } of signs.matchAll(/[+\d][\d \u00a0.,:()/-]*\d/g)) {
    const end = index + figures.length
    levels.fill(levels[end - 1]!, index, end)
  }
  const runs: Run[] = [{ text: '', font: 'Text', level: 0 }]
  for (const { 0: sign, index } of signs.matchAll(/./gsu)) {
    const font = findFace(sign)
    const level = levels[index]!
    const isLeftward = level % 2 === 1
    const last = runs.at(-1)!
    // The library draws the words of these faces leftward, and those of others rightward. What differs stands alone.
    if (font === last.font && level === last.level && isLeftward === /Arabic|hebrew/.test(font)) last.text += sign
    else if (font) runs.push({ text: (isLeftward && bidi.getMirroredCharacter(sign)) || sign, font, level })
  }
  return runs
}
