/*
 * Checks the way from the server's sliced cells to a place on the photo: raw cells go through
 * `readPageGrid`, `gridLines` puts them in order, and `placeRows` sets the rows that were read
 * beside them. Boxes go in as pixels and come out as fractions of the photo.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { gridLines, readPageGrid } from './pageGrid.ts'
import { placeRows } from './placeRows.ts'
import { readExtractedRow } from './readExtractedRow.ts'

const cell = (row_idx: unknown, col_name?: string, bbox?: unknown, crop_b64 = '') => ({
  row_idx,
  col_name,
  bbox,
  crop_b64,
})

test('a grid is read line by line, whatever the order of its cells', () => {
  const grid = readPageGrid({
    ok: true,
    cells: [cell(2, 'sale'), cell(1, 'sale', null, 'old'), cell(1, 'sale', null, 'new'), cell(1), 'odd'],
  })
  // The cell without a column and the string 'odd' are counted here, yet neither reaches a line.
  expect(grid.cellCount).toBe(5)
  expect(gridLines(grid).map(([row, cells]) => [row, [...cells.keys()], cells.get('sale')?.crop])).toEqual([
    [1, ['sale'], 'new'],
    [2, ['sale'], ''],
  ])
  expect(readPageGrid({ ok: 'true', cells: {}, reason: 'dark' })).toEqual({
    isOk: false,
    reason: 'dark',
    cells: [],
    cellCount: 0,
  })
})

const row = (fields: object) => readExtractedRow(new JsonFields({ brand_name: 'Mayurgarh', ...fields }))
const size = { width: 1000, height: 2000 }

test.each([
  ['from 1', 1],
  ['from 0', 0],
])('a row stands where its cells lie, also on a grid that counts %s', (_name, first) => {
  // The second line's cells span 290 to 400 of 2000 pixels, as the taller one starts higher: 0.145
  // to 0.2. Both ways of counting must give that for row 2.
  const cells = [0, 1].flatMap((line) => [
    cell(line + first, 'brand', [100, 200 + line * 100, 400, 300 + line * 100]),
    cell(line + first, 'sale', [400, 190 + line * 100, 500, 300 + line * 100]),
  ])
  const [onPage] = placeRows(
    [row({ page_number: 1, row_number: 2 })],
    [{ grid: readPageGrid({ ok: true, cells }), size }],
  )
  expect(onPage).toMatchObject([{ box: { left: 0.1, top: 0.145, right: 0.5, bottom: 0.2 }, isApproximate: false }])
})

test('a row without a place gets a band by its rank, and none on a page without a grid', () => {
  // One edge that isn't a number voids the whole box, so the two rows of this page share its
  // height by halves.
  const grid = readPageGrid({ ok: true, cells: [cell(1, 'brand', [1, 2, 'x', 4])] })
  const rows = [row({ page_number: 1, row_number: 1 }), row({}), row({ page_number: 9 })]
  const [first, second] = placeRows(rows, [
    { grid, size },
    { grid: undefined, size },
  ])
  expect(first!.map(({ box, isApproximate }) => [box?.top, box?.bottom, isApproximate])).toEqual([
    [0, 0.5, true],
    [0.5, 1, true],
  ])
  // No row is lost: one of a page that isn't there stands on the last one.
  expect(second).toMatchObject([{ box: undefined, flag: { severity: 'error', rowNumber: 3 } }])
})
