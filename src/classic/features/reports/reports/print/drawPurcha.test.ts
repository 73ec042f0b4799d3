/*
 * Draws three overfull pages with a typeface read from disk, then counts the pages in the PDF's
 * own text.
 */
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { drawPurcha } from './drawPurcha.ts'

test('each page is one of paper, however long its names, and only typefaces that it needs are fetched', async () => {
  const fetched: string[] = []
  const typeface = async (script: string) => {
    fetched.push(script)
    const file = `noto-sans-${script}/files/noto-sans-${script}-${script}-400-normal.woff`
    return new Uint8Array(await readFile(`node_modules/@fontsource/${file}`))
  }
  // Kannada and Latin in one name, repeated until it is far too long for its box.
  const name = 'ಕಾವೇರಿ ಕ್ಷೀರ ಬ್ರಾಂಡಿ Reserve '.repeat(12)
  const cells = ['1', name, '1234567890', ...Array.from({ length: 6 }, () => '99999.50')]
  const rows = Array.from({ length: 27 }, () => ({ kind: 'plain' as const, cells }))
  const page = { title: `SALE RECEIPT - ${name}`, group: name, rowHeight: 27, rows }
  const print = { pages: [page, page, page], shopName: name, date: '', madeAt: new Date(0) }
  const text = await (await drawPurcha(print, typeface)).text()
  // The word boundary keeps the /Pages node from being counted.
  expect(text.match(/\/Type \/Page\b/g)).toHaveLength(3)
  // Fetched once for three pages; Latin needs no file, as Helvetica is built in.
  expect(fetched).toEqual(['kannada'])
})
