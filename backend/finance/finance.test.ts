/*
 * Fixes the exact text of a CSV: opening sign, doubled quotes, disarmed formula, untouched
 * negative number.
 */
import { expect, test } from 'vitest'
import { tableFile } from './ExportedFiles.ts'

test('a spreadsheet shows names as they are written, and runs none of them', async () => {
  const file = await tableFile('csv', [['ख़र्च, "चाय"', '=1+1', -40]])
  const bytes = new Uint8Array(await file.arrayBuffer())
  // Without ignoreBOM the decoder would swallow the first sign and the comparison would fail.
  expect(new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes)).toBe(`\ufeff"ख़र्च, ""चाय""","'=1+1","-40"`)
})
