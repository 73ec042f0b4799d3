/*
 * Pins down which read rows are listed, in what order, which of them are sent, and how a row
 * describes its size and price. The rows come from one helper with harmless defaults, so each case
 * names only what differs.
 */
import { expect, test } from 'vitest'
import { describeRow, listedRows, type OcrReviewRow, rowsToSend } from './reviewRows.ts'

const row = (id: string, more: Partial<OcrReviewRow> = {}): OcrReviewRow => ({
  id,
  name: 'Old Fort',
  sizeText: '',
  sizeMl: 0,
  quantity: 1,
  rate: 0,
  dekho: false,
  mel: 'dukaanMeHai',
  ...more,
})
const idsOf = (rows: readonly OcrReviewRow[]) => rows.map(({ id }) => id)

test('what says nothing is left out, and what needs a look comes first', () => {
  const names = ['750 ML', '1 Ltr.', '12 pcs', '--', ' ', '750', 'ML Gold', 'मयूरगढ़ 750', 'ಮಯೂರಗಢ', 'మయూరగఢ్ 90 ML']
  // The first six shrink to nothing or to a bare unit once all but Latin letters are dropped: "1
  // Ltr." becomes "ltr". "ML Gold" leaves "mlgold", which is no unit, and the last three have
  // letters of another script.
  expect(idsOf(listedRows(names.map((name) => row(name, { name }))))).toEqual(names.slice(6))
  const rows = [row('a'), row('b', { dekho: true }), row('c', { blank: true }), row('d'), row('e', { dekho: true })]
  expect(idsOf(listedRows(rows))).toEqual(['b', 'e', 'a', 'd'])
})

test('no bottles, noise, and new goods that nobody has chosen aren’t sent', () => {
  const rows = [
    row('known'),
    row('none', { quantity: 0 }),
    row('noise', { name: '90 ml' }),
    row('new', { mel: 'soochiMeNahi' }),
    row('chosen', { mel: 'soochiMeNahi' }),
  ]
  // 'none' is in the chosen set and still stays out, since a quantity below 1 is checked as well.
  expect(idsOf(rowsToSend(rows, new Set(['chosen', 'none'])))).toEqual(['known', 'chosen'])
})

test('a row says its size and its price', () => {
  // The number in `sizeMl` wins over the text, and 1199.6 is rounded to whole rupees. Below, a
  // rate of 0 leaves the price out.
  expect(describeRow(row('a', { sizeMl: 750, sizeText: '750', rate: 1199.6 }), '?')).toBe('750 ml · ₹1,200')
  expect([describeRow(row('a', { sizeText: '90' }), '?'), describeRow(row('a'), '?')]).toEqual(['90', '?'])
})
