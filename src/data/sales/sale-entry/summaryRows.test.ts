/*
 * Follows a sale's rows from where they come from to what is booked. Rows arise in three ways:
 * read from a photographed page, from lines typed earlier, or from stored sheets. The user's
 * corrections then pass through `withCounts`, `withRate` and `asProduct`, and the result leaves as
 * an apply map or as confirmed items. The cases mostly guard figures that must agree with each
 * other: quantity, rate, amount, and the opening and closing stock.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { readExtractedRow } from '#data/sales/smart-sale/readExtractedRow.ts'
import { readProduct } from '#data/stock/products/Product.ts'
import {
  asProduct,
  isLowConfidence,
  isOversold,
  type SalesSummaryItem,
  summaryItem,
  toApplyMap,
  withCounts,
  withRate,
} from './SalesSummaryItem.ts'
import { confirmedItems, readRows, storedRows, typedRows } from './summaryRows.ts'

/**
 * Opens with 10 bottles and sells 2, so closing stock is 8 and the amount 200 unless a test
 * overrides something.
 */
const item = (more: Partial<SalesSummaryItem> = {}) =>
  summaryItem({ key: '0', productId: 'p', brandName: 'Old Fort', rate: 100, quantity: 2, openingStock: 10, ...more })

const product = readProduct(
  new JsonFields({
    id: 'p',
    name: 'Old Fort 750 ml',
    display_name: 'Fort Red',
    display_name_bold_start: 5,
    display_name_bold_length: 3,
    created_at: '2026-01-01T00:00:00Z',
    updated_at: '2026-01-01T00:00:00Z',
  }),
)

test('a read row has the shop’s price and stock, and remembers what the page says', () => {
  const read = (json: JsonObject) => readExtractedRow(new JsonFields({ brand_name: 'Old Fort', quantity: 3, ...json }))
  const { items, skipped } = readRows(
    [
      read({ product_id: 'p', image_rate: 620, system_rate: 600, opening_stock: 8, db_stock: 12, ocr_text: 'OLD FRT' }),
      read({ product_id: '', image_rate: 70 }),
      read({ product_id: 'q', rate: 50, opening_stock: 8, closing_stock: 1, ocr_text: 'Old Fort' }),
      read({ product_id: 'r' }),
    ],
    new Map([['p', product]]),
  )
  // For the first row the system's rate of 600 wins over the page's 620, and the stock of 12 over
  // the page's 8; closing is 12 - 3 = 9. The third keeps its read closing of 1 only as a memory,
  // since 8 - 3 = 5. With no figures at all, 3 sold from 0 gives -3.
  expect(items).toMatchObject([
    { rate: 600, mrp: 600, openingStock: 12, closingStock: 9, originalAiRate: 620, originalAiOpening: 8 },
    { rate: 50, openingStock: 8, closingStock: 5, originalAiClosing: 1 },
    { rate: 0, openingStock: 0, closingStock: -3 },
  ])
  // Text that merely repeats the brand name is dropped; only a differing reading is kept.
  expect(items.map(({ ocrText }) => ocrText)).toEqual(['OLD FRT', undefined, undefined])
  expect(items[0]).toMatchObject({ displayName: 'Fort Red', displayEmphasisStart: 5, displayEmphasisLength: 3 })
  // A row without a product can't be booked, so it is handed back with its name, quantity and the
  // page's rate.
  expect(skipped).toEqual([{ productId: undefined, name: 'Old Fort', quantity: 3, rate: 70 }])
})

test('what nobody has read isn’t sold, and nothing is sold below nothing', () => {
  const read = (json: JsonObject) => readExtractedRow(new JsonFields({ brand_name: 'Old Fort', quantity: 3, ...json }))
  const rows = [read({ product_id: 'p', source: 'setup_rescue' }), read({ product_id: 'q', quantity: -2, rate: 60 })]
  const { items, skipped } = readRows(rows, new Map())
  // The rescued row is skipped even though it has a product id, and a read quantity of -2 becomes
  // 0.
  expect(items).toMatchObject([{ productId: 'q', quantity: 0 }])
  expect(skipped).toMatchObject([{ productId: 'p', quantity: 3 }])
})

test.each<[string, SalesSummaryItem, JsonObject]>([
  ['typed', item(), {}],
  ['leakage alone', item({ quantity: 0, leakage: 2 }), { quantity: 0, amount: 0, leakage: 2 }],
  ['paise', item({ rate: 19.99, quantity: 100 }), { rate: 19.99, quantity: 100, amount: 1999 }],
  [
    'as it was read',
    item({ originalAiQuantity: 2, originalAiRate: 100.005 }),
    { original_ai_quantity: 2, original_ai_rate: 100.005 },
  ],
  ['another number', item({ originalAiQuantity: 3 }), { original_ai_quantity: 3, was_corrected: true }],
  ['another price', item({ originalAiRate: 90 }), { original_ai_rate: 90, was_corrected: true }],
  ['a read closing', item({ originalAiClosing: 8 }), { original_ai_closing: 8, closing_stock: 8 }],
  ['a read closing of 0', item({ originalAiClosing: 0, originalAiOpening: 0 }), { was_corrected: true }],
])('%s is booked with what belongs to it alone', (_name, row, more) => {
  // What a row books when nothing special applies. Each case adds or replaces only its own keys: a
  // difference of 0.005 in the rate is no correction, while 100 against a read 90 is. 19.99 times
  // 100 falls just short of 1999 in floating point, so the amount must be rounded. Read stocks of
  // 0 aren't sent, but still mark the row as corrected.
  const plain = { product_id: 'p', brand_name: 'Old Fort', quantity: 2, rate: 100, amount: 200 }
  expect(toApplyMap(row)).toEqual({ ...plain, ...more })
})

test('a row sells no more than there is, unless its sheet had sold so before', () => {
  expect([5, 7].map((quantity) => isOversold(item({ openingStock: 5, quantity })))).toEqual([false, true])
  // Having sold 7 before, the sheet may keep 7 despite an opening stock of 5, but not raise it to
  // 8.
  expect([7, 8].map((quantity) => isOversold(item({ openingStock: 5, soldBefore: 7, quantity })))).toEqual([
    false,
    true,
  ])
  const fieldConfidence = { sale: 0.7, rate: 0.69 }
  // 0.7 is just good enough, and a cell without a confidence isn't flagged.
  expect(['sale', 'rate', 'none'].map((cell) => isLowConfidence(item({ fieldConfidence }), cell))).toEqual([
    false,
    true,
    false,
  ])
})

test('corrections keep the figures of a row together', () => {
  // Leakage leaves the shelf too: 10 - 4 - 1 = 5.
  expect(withCounts(item(), { quantity: 4, leakage: 1 })).toMatchObject({ quantity: 4, leakage: 1, closingStock: 5 })
  expect(withRate(item({ rate: 92.5 }), 92.505)).toMatchObject({ rate: 92.5, mrp: 92.5 })
  expect(withRate(item(), 110)).toMatchObject({ rate: 110, mrp: 110 })
  // The name and the stock are those of the picked bottle, or one is shown and another one booked.
  const known = item({ productId: 'q', displayName: 'Heron', openingStock: 3, rate: 40 })
  const match = { productId: 'q', brandName: 'Night Heron', price: 980 }
  const shown = item({ displayName: 'Fort Red' })
  // The price comes from the match, 980 and not the known row's 40, while the stock is the known
  // row's: 3 - 2 = 1.
  expect(asProduct(shown, match, known)).toMatchObject({ displayName: 'Heron', rate: 980, mrp: 980, closingStock: 1 })
  // A match priced 0 leaves the old rate, and without a known row the stock stays. The old display
  // name must go, or Fort Red would be shown for Night Heron.
  expect(asProduct(shown, { ...match, price: 0 }, undefined)).toMatchObject({
    brandName: 'Night Heron',
    displayName: undefined,
    rate: 100,
    openingStock: 10,
  })
})

test('a typed sale comes back with what was corrected, and the rest word for word', () => {
  const line = (productId: string, unitPrice: number, totalAmount: number) => {
    const names = { productName: productId, brandName: '', categoryName: 'Rum', size: '750ml' }
    return { productId, ...names, quantity: 3, unitPrice, mrp: unitPrice, totalAmount }
  }
  // An older sheet tells a rounded price.
  const typed = [line('a', 100, 300), line('b', 821, 2462), line('c', 50, 150)]
  const rows = typedRows(typed, new Map(), () => 2, '')
  // The stock of 2 is below the 3 sold, yet a sale typed earlier must not be flagged when it comes
  // back.
  expect(rows.some(isOversold)).toBe(false)
  // The row of line c is left out, so it is missing from the result. Line a is recomputed as 3 x
  // 110.5 = 331.5.
  const confirmed = confirmedItems([withRate(rows[0]!, 110.5), rows[1]!], typed, new Map())
  expect(confirmed).toMatchObject([{ quantity: 3, unitPrice: 110.5, totalAmount: 331.5 }, { totalAmount: 2462 }])
  // The very same object has to come back: 3 x 821 is 2463, and recomputing would change the
  // booked 2462.
  expect(confirmed[1]).toBe(typed[1])
  // A row that nobody could name has become a product.
  const nameless = [line('', 100, 300)]
  const [row] = typedRows(nameless, new Map(), () => 2, '')
  const picked = asProduct(row!, { productId: 'p', brandName: 'Fort Red', price: 100 }, undefined)
  expect(confirmedItems([picked], nameless, new Map([['p', product]]))).toMatchObject([
    { productId: 'p', productName: 'Fort Red', quantity: 3, totalAmount: 300 },
  ])
  const added = item({ key: '+p', isAdded: true, productId: 'p', quantity: 2 })
  // An added row has no typed line to start from, so it is built from the product, whose display
  // name replaces the row's Old Fort.
  expect(confirmedItems([added], typed, new Map([['p', product]]))).toMatchObject([
    { productId: 'p', productName: 'Fort Red', unitPrice: 100, totalAmount: 200 },
  ])
})

test('of stored sheets only the rows of one kind and size are shown', () => {
  const line = { id: 'l1', product_id: 'p', category_name: 'Rum', size: '750 ML', quantity: 3, unit_price: 50 }
  const sheet = (id: string, status: string, ...items: JsonObject[]) =>
    readDailySalesRecord(
      new JsonFields({ id, status, items: items.map((more) => ({ ...line, total_amount: 150, ...more })) }),
    )
  // Nobody knows in which size it belongs.
  const nips = [{ size: '' }, { size: '90 ML' }, { size: '', product_name: 'Heron 90ml' }]
  // The line that tells no size is left out instead of landing among the nips; the other two tell
  // 90 ml by size or by name.
  expect(storedRows([sheet('a', 'approved', ...nips)], 'English', '90ml (Nip)', '')).toHaveLength(2)
  const rows = storedRows(
    [
      sheet(
        'a',
        'approved',
        { opening_stock: 9, closing_stock: 6 },
        { size: '180ml' },
        { category_name: 'Strong Beer' },
      ),
      sheet('b', 'rejected', {}),
      sheet('d', 'returned', {}),
      sheet('c', 'pending', { product_name: 'Heron' }),
    ],
    'English',
    '750ml (Full)',
    'ಗೊತ್ತಿಲ್ಲ',
  )
  // Sheet c stores no stock, so its row opens with just the 3 sold and closes at 0. A line without
  // any name gets the given fallback word before its size.
  expect(rows).toMatchObject([
    { recordId: 'a', itemId: 'l1', brandName: 'ಗೊತ್ತಿಲ್ಲ 750 ML', rate: 50, openingStock: 9, closingStock: 6 },
    { recordId: 'c', brandName: 'Heron 750 ML', openingStock: 3, closingStock: 0 },
  ])
})
