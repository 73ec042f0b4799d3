/*
 * Checks the rules behind the sale review as plain functions, without rendering anything: badge
 * texts, sizes and sections of the receipt, short figures, stock totals, hints, and the shortcuts
 * learned from a pick. Small builders supply a complete row, and each case changes only the fields
 * it is about.
 */
import { expect, test } from 'vitest'
import { stockOfRows } from '#data/sales/sale-entry/stockOfRows.ts'
import { actionHint } from '#data/sales/smart-sale/actionHint.ts'
import { aliasOfPick, isClosestRate, isLearnable, labelToLearn } from '#data/sales/smart-sale/aliasOfPick.ts'
import { UNREAD } from '#data/sales/smart-sale/readExtractedRow.ts'
import { isBeerOnReceipt } from '#data/stock/stock/isBeer.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { badgeOf } from './AIValidationBadge.tsx'
import { formatPriceCompact, formatTotalCompact, type ReceiptItem, sectionsOf, sizeLabelOf } from './receiptRows.ts'

const item = (productName?: string, more: Partial<ReceiptItem> = {}): ReceiptItem => ({
  productName,
  quantity: 1,
  unitPrice: 100,
  totalPrice: 100,
  openingStock: 5,
  closingStock: 4,
  ...more,
})

const FOUND = 'mismatches_found'
/**
 * Raw JSON as badgeOf takes it, with one insight for each status given.
 */
const insights = (...statuses: string[]) => ({ per_item_insights: statuses.map((status) => ({ status })) })
// The second number is what the label leaves out: two critical insights and one warning read "2
// Critical" and 1 more. A mismatch count that is no number reads as 0, even beside a critical
// insight.
test.each([
  ['1 Issue', 0, FOUND, { mismatch_count: 1 }],
  ['3 Issues', 0, FOUND, { mismatch_count: 3 }],
  ['0 Issue', 0, FOUND, { mismatch_count: 'odd', ...insights('critical') }],
  ['2 Warnings', 0, FOUND, insights('warning', 'warning')],
  ['2 Critical', 1, FOUND, insights('critical', 'critical', 'warning')],
  ['AI Verified', 1, 'verified', { ai_summary: { critical_count: 1, warning_count: 1 } }],
  ['AI Review', 0, 'Verified', {}],
])('a badge says "%s", and %i more', (label, more, validationStatus, validationJson) => {
  expect(badgeOf(textsIn('en'), { imageUrls: ['one'], validationStatus, validationJson })).toMatchObject({
    label,
    more,
  })
})

// Litres become millilitres, the first of two sizes wins, and a name without a size gives an empty
// label.
test.each([
  ['Old Fort 750 ml', '750 ML'],
  ['Old Fort 2.5L', '2500 ML'],
  ['180ML or 375ML', '180 ML'],
  ['Old Fort', ''],
])('the size in "%s" is "%s"', (name, size) => expect(sizeLabelOf(item(name))).toBe(size))

test('beer is told by its kind or its name, and spirits stand by size, each with the cheapest first', () => {
  const kinds = ['Wholesale', 'Non-Beer', 'Beer'].map((categoryName) => item('x', { categoryName }))
  expect([...kinds, item('Kingfisher'), item('Rum')].map(isBeerOnReceipt)).toEqual([true, false, true, true, false])
  // Items cost 100 unless a price is given, so most of them tie on price and the later rules of
  // the order show.
  const { beer, spirits } = sectionsOf([
    item('Dear 750 ml', { unitPrice: 900 }),
    item('Nothing said'),
    item('Rum', { size: '180 ml' }),
    item('Cheap 750ml', { unitPrice: 300 }),
    item('Gin 180ML'),
    item('Litre 1 L'),
    item('Small 330 ml', { categoryName: 'Beer', brandName: 'Kite' }),
    item('Large 650 ml', { categoryName: 'Beer', brandName: 'Kite' }),
  ])
  // Price and brand are equal here, so the larger bottle comes first.
  expect(beer.map(({ productName }) => productName)).toEqual(['Large 650 ml', 'Small 330 ml'])
  // "180 ml" from the size field and "180ML" from a name share one group, and the group without a
  // known size stands last.
  expect(spirits.map(({ size, items }) => [size, items.length])).toEqual([
    ['1000 ML', 1],
    ['750 ML', 2],
    ['180 ML', 2],
    ['', 1],
  ])
  expect(spirits[1]!.items[0]!.productName).toBe('Cheap 750ml')
})

test('bottles that a list doesn’t tell are no empty shelf', () => {
  // The opening stocks add up to 5 + 5 = 10, but one unknown closing stock makes that whole total
  // a dash.
  const [told, untold] = [item('Rum'), item('Gin', { closingStock: undefined })]
  expect([stockOfRows([told, untold], 'openingStock'), stockOfRows([told, untold], 'closingStock')]).toEqual([10, '—'])
})

test('figures stay short', () => {
  // Shortening starts at exactly 10,000: 9999.6 is still written out, though it rounds to the same
  // figure. Likewise 99,999.9 stays in thousands as 100.0K and doesn't move up to lakhs.
  expect([9999.6, 10_000, 99_999.9, 150_000, 20_000_000].map(formatTotalCompact)).toEqual([
    '₹10,000',
    '₹10.0K',
    '₹100.0K',
    '₹1.5L',
    '₹2.0Cr',
  ])
  expect([850.4, 12_345, 100_000].map(formatPriceCompact)).toEqual(['₹850', '₹12.3K', '₹100K'])
})

test('a row says what to do: by how it was read, else by the first warning that is known', () => {
  const warnings = ['x math_disagree:', 'math_disagree:2', 'brand_unresolved:']
  // The source wins although the warnings alone would give another hint.
  expect(actionHint({ source: 'addon-unresolved', warnings })).toBe('pickBrand')
  expect(actionHint({ warnings })).toBe('quantityDiffers')
  // Every plain object inherits `toString`, so this source must not be found as if it were a known
  // one.
  expect(actionHint({ source: 'toString', warnings: [] })).toBeUndefined()
})

type Row = Parameters<typeof aliasOfPick>[0]
const idsOf = (originalProductId: string | undefined, productId: string | undefined) => ({
  originalProductId,
  productId,
})
const row: Row = { ...idsOf(undefined, undefined), brandName: 'Shown', ocrText: undefined, originalAiBrand: undefined }
// The product to replace is the original one, else the current one. When that is the very product
// picked, there is nothing to replace; an empty original id doesn't fall through to the current
// one.
test.each<[Partial<Row>, string | undefined]>([
  [{ originalProductId: 'first', productId: 'now' }, 'first'],
  [{ productId: 'now' }, 'now'],
  [{ productId: 'picked' }, undefined],
  [{ originalProductId: 'picked', productId: 'now' }, undefined],
  [{ originalProductId: '', productId: 'now' }, undefined],
  [{}, undefined],
])('with %j the shortcut takes the place of %s', (more, originalProductId) => {
  expect(aliasOfPick({ ...row, ...more }, 'picked', 'shop').originalProductId).toBe(originalProductId)
})

test('a shortcut is what the register says, and the closest rate lies within 5 %', () => {
  // Only undefined text falls through to the next source; two spaces are kept as they are.
  const textOf = (more: Partial<Row>) => aliasOfPick({ ...row, ...more }, 'picked', 'shop').text
  expect([textOf({ ocrText: '  ', originalAiBrand: 'AI' }), textOf({ originalAiBrand: 'AI' }), textOf({})]).toEqual([
    '  ',
    'AI',
    'Shown',
  ])
  // The 5 % is of the row's rate: 20 on 400, so 380 and 420 still fit while 379 and 421 don't.
  expect([380, 420, 379, 421, 0].map((price) => isClosestRate(400, price))).toEqual([true, true, false, false, false])
  expect(isClosestRate(0, 10)).toBe(false)
})

// Such text must be neither learned as a shortcut nor offered as a label, whatever its case or
// leading space.
test.each(['', 'Unknown', ' UNKNOWN', UNREAD])('"%s" is no name for a product', (ocrText) => {
  const unread = { ...row, ocrText }
  expect([isLearnable(aliasOfPick(unread, 'picked', 'shop')), labelToLearn(unread, 'Old Fort')]).toEqual([false, ''])
})

test('the stock of a product on two rows counts once, less both', () => {
  const row = (productId: string, quantity: number) =>
    item('Kite', { productId, quantity, openingStock: 289, closingStock: 289 - quantity })
  const items = [row('kite', 4), row('kite', 6), row('other', 1)]
  // Opening is 289 for each of the two products, 578 in all. Closing takes off every row's sale:
  // 578 - 4 - 6 - 1 = 567.
  expect([stockOfRows(items, 'openingStock'), stockOfRows(items, 'closingStock')]).toEqual([578, 567])
})
