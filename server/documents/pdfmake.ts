import pdfmake, { type Run } from 'pdfmake'
import ElementWriter, { type Line } from 'pdfmake/js/ElementWriter.js'
import LayoutBuilder from 'pdfmake/js/LayoutBuilder.js'
import TextInlines from 'pdfmake/js/TextInlines.js'
import { faces } from './textRuns'

pdfmake.setFonts(faces)
pdfmake.setUrlAccessPolicy(() => false)
pdfmake.setLocalAccessPolicy(() => false)

/** The library, with what it lacks for texts in all letters. */
export { pdfmake }

const writer = ElementWriter.default.prototype
const { alignLine } = writer
/** The library itself sets the words of a line from left to right. */
writer.alignLine = function (line) {
  const highest = Math.max(...line.inlines.map(({ level = 0 }) => level))
  if (highest) turnRound(line, highest)
  alignLine.call(this, line)
}

/** Reverses the runs of words that read from right to left, those of the highest level first. */
function turnRound({ inlines: words, leadingCut }: Line, highest: number) {
  // Reversed, a blank at the line's end would stand in the middle.
  const last = words.at(-1)!
  last.text = last.text.trimEnd()
  last.width -= last.trailingCut
  for (let level = highest; level > 0; level--) {
    for (let from = 0, to = 0; from < words.length; from = to + 1) {
      for (to = from; (words[to]?.level ?? 0) >= level; ) to++
      words.splice(from, to - from, ...words.slice(from, to).reverse())
    }
  }
  words.reduce((x, word) => (word.x = x) + word.width, -leadingCut)
}

/*
 * In Chinese each sign is a word, often in a face of its own. For each the library copies the list of all others twice,
 * which would take minutes for a long text: it gets them in portions.
 */
const PORTION = 500

const texts = TextInlines.default.prototype
const { buildInlines } = texts
texts.buildInlines = function (text, styles) {
  const portions = Array.isArray(text) && text.length > PORTION ? divide(text).map((runs) => ({ text: runs })) : text
  return buildInlines.call(this, portions, styles)
}
const divide = (runs: Run[]) => Array.from({ length: Math.ceil(runs.length / PORTION) }, (_, at) => runs.slice(at * PORTION, (at + 1) * PORTION))

const layout = LayoutBuilder.default.prototype
const { buildNextLine } = layout
/** No line holds more words than a portion. */
layout.buildNextLine = function (node) {
  const later = node._inlines.splice(PORTION)
  const line = buildNextLine.call(this, node)
  node._inlines = node._inlines.concat(later)
  return line
}
