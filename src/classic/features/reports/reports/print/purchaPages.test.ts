/*
 * Checks how a report becomes printed pages, without drawing any. reportOf builds a report from
 * short tuples through the real reader, purchaPages lays it out, and shapeOf reduces each page to
 * its number of rows and whether the total closes it. The wording of categories, sizes and amounts
 * and the cutting of texts by script are tested directly.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readPurchaReport } from '#data/stock/printed-registers/PurchaReport.ts'
import { categoryLabel, formatMoney, mainGroupOf, purchaPages, sectionsOf, volumeOf } from './purchaPages.ts'
import { scriptRuns } from './scriptRuns.ts'

type Lines = readonly [size: string, category: string, lines: number]

/**
 * Every line has the same stock, sale and amount, so expected sums are simple multiples. Receipt,
 * total and closing stock are left out and print as blanks.
 */
const reportOf = (filter: string, ...pages: readonly Lines[]) =>
  readPurchaReport(
    new JsonFields({
      category_filter: filter,
      pages: pages.map(([size, category_name, lines]) => ({
        size,
        categories: [
          {
            category_name,
            items: Array.from({ length: lines }, (_, at) => ({
              display_name: `${size} ${at}`,
              rate: at + 0.5,
              opening_stock: 3,
              sale: 2,
              amount: 10.25,
            })),
          },
        ],
      })),
    }),
  )

/** Of each page: its rows, and whether the total stands there. */
const shapeOf = (pages: ReturnType<typeof purchaPages>) =>
  pages.map(({ rows }) => [rows.filter(({ kind }) => kind !== 'total').length, rows.at(-1)?.kind === 'total'])

// Sections are filled up to whole pages of 26 rows: 21 + 5 makes 26, while 22 + 5 makes 27 and so
// 52. The total comes on top of the 26.
test.each<[string, readonly Lines[], unknown[]]>([
  ['21 lines and 5 blank ones fill a page', [['750 ML', 'Rum', 21]], [[26, true]]],
  [
    'one more takes two',
    [['750 ML', 'Rum', 22]],
    [
      [26, false],
      [26, true],
    ],
  ],
  [
    'each section begins anew',
    [
      ['1 L', 'Rum', 1],
      ['90 ML', 'Gin', 1],
    ],
    [
      [26, false],
      [26, true],
    ],
  ],
  ['nothing is a page to write on', [], [[26, true]]],
])('%s', (_what, lines, shape) => {
  const pages = purchaPages(reportOf('all', ...lines), true)
  expect(shapeOf(pages)).toEqual(shape)
  // Numbers run on within a section, so its second page begins at 27, and start again at 1 in the
  // next.
  for (const { rows } of pages) expect(rows[0]!.cells[0]).toMatch(/^(1|27)$/)
})

// One size gives a band, its lines, two blanks and three spare ones: 10 lines make 16 rows. With
// 27 lines there are 33 rows, 729 / 34 falls below the lowest height of 22, and a page then holds
// just 33. With 31 lines there are 37: four move on, under a repeated band.
test.each<[string, readonly number[], unknown[], number]>([
  ['one size gets five blank rows', [10], [[16, true]], 27],
  ['32 rows and the total share a page, lower', [29 - 3], [[32, true]], 729 / 33],
  [
    'a full last page brings one for the total',
    [27],
    [
      [33, false],
      [0, true],
    ],
    22,
  ],
  [
    'the next page says which size goes on',
    [31],
    [
      [33, false],
      [5, true],
    ],
    22,
  ],
])('of beer, %s', (_what, lines, shape, height) => {
  // The spaces and the capital check that the filter is trimmed and lowercased.
  const pages = purchaPages(reportOf(' Beer ', ...lines.map((many) => ['650 ML', 'Beer', many] as const)), true)
  expect(shapeOf(pages)).toEqual(shape)
  expect(pages[0]!.rowHeight).toBeCloseTo(height)
  if (lines[0] === 31) expect(pages[1]!.rows[0]!.cells[1]).toBe('650 ML (CONTD)')
})

// The filter says beer but no section is beer, so the ordinary layout is used. Three lines give 3
// × 3 = 9 opening, 3 × 2 = 6 sold and 3 × 10.25 = 30.75.
test('the total sums every line once; without the stock only names, rates and numbers are printed', () => {
  const report = reportOf('beer', ['650 ML', 'Whisky', 2], ['90 ML', 'Gin', 1])
  const [first, last] = purchaPages(report, true)
  expect(first).toMatchObject({ title: 'SALE RECEIPT - 650 ML', group: 'Foreign Liquor' })
  expect(last!.rows.at(-1)!.cells).toEqual(['', 'GRAND TOTAL', '9', '', '', '6', '', '30.75', ''])
  const cells = purchaPages(report, false).flatMap(({ rows }) => rows.map((row) => row.cells))
  expect(cells[0]).toEqual(['1', '650 ML 0', '', '', '', '', '0.50', '', ''])
  expect(cells.at(-1)!.join('')).toBe('GRAND TOTAL')
})

test('categories, sizes and amounts are told as the trade does', () => {
  expect([' IMFL ', 'beer', '', 'Old Tom'].map(categoryLabel)).toEqual([
    'Foreign Liquor',
    'Beer',
    'Unclassified',
    'Old Tom',
  ])
  expect(['Flavoured_-Vodka', 'PINT', 'Lager'].map(mainGroupOf)).toEqual(['Foreign Liquor', 'Beer', ''])
  // Kegs and bulk get one huge volume whatever number they carry, so that they sort as the
  // largest.
  expect(['KEG 30L', 'bulk', '90 ML', '1 LTR', '375', '1.5 L', ''].map(volumeOf)).toEqual([
    1e6, 1e6, 90, 1000, 375, 1500, 0,
  ])
  expect([120, 120.5, 0, -3].map(formatMoney)).toEqual(['120', '120.50', '', '-3'])
  expect(sectionsOf(reportOf('all', ['90 ML', ' ', 1]))[0]).toMatchObject({
    categoryLabel: 'Unclassified',
    groupLabel: '',
  })
})

// A blank stays with the run before it. A joiner is kept in Telugu but dropped in Latin, and an
// emoji is one code point, hence one "?".
test.each([
  ['Old ಮೈಸೂರು ಚಂದನ 750', ['latin:Old ', 'kannada:ಮೈಸೂರು ಚಂದನ ', 'latin:750']],
  ['₹5 గోల్డ్\u200cకు', ['devanagari:₹', 'latin:5 ', 'telugu:గోల్డ్\u200cకు']],
  ['a\u200db 😀த', ['latin:ab ??']],
  ['', []],
])('%j is written in %j', (text, runs) =>
  expect(scriptRuns(text).map(({ script, text }) => `${script}:${text}`)).toEqual(runs),
)
