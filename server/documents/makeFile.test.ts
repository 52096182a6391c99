import { expect, test } from 'vitest'
import { readPdfText } from '../testing/documentText'
import { makeFile } from './makeFile'
import type { Block, PrintedDocument } from './printedDocument'

const documentOf = (...content: Block[]): PrintedDocument => ({ title: 'Акт приёмки', content })
const tableOf = (rows: number, text: string): Block => ({ kind: 'table', columns: [{ title: 'Наименование' }], rows: Array.from({ length: rows }, () => [text]) })

test('a word of 20 000 letters is printed like any other text', async () => {
  const word = 'щ'.repeat(20_000)
  const file = await makeFile('shop', 'pdf', documentOf({ kind: 'facts', columns: [{ facts: [{ label: 'Внешние повреждения', value: word }] }] }))
  expect(readPdfText(file).match(/щ/g)).toHaveLength(word.length)
})

test("shops with long documents don't hold up the others", async () => {
  const finished: string[] = []
  const print = async (shop: string, document: PrintedDocument) => {
    await makeFile(shop, 'pdf', document)
    finished.push(shop)
  }
  const long = documentOf(tableOf(2000, 'Замена масла '.repeat(100)))
  const longOnes = ['first', 'first', 'first', 'second'].map((shop) => print(shop, long))
  await print('third', documentOf())
  expect(finished).toEqual(['third'])
  void Promise.allSettled(longOnes)
})
