/*
 * Checks how loosely written rows and refusals from the server are read: flags, names, lists,
 * suggestions, reasons and stock. Most cases feed several spellings of one value at once and
 * compare the whole list of answers, so the order of inputs and results must match.
 */
import { expect, test } from 'vitest'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { JhagdaNatija, jhagdaIds, jhagdaStock } from './JhagdaNatija.ts'
import { panktiNaam, panktiPeeli, panktiWajah, parchePanktiyan, peeliBaaki, sujhaavGinti } from './sheetRows.ts'
import { saleSheetTexts } from './texts/index.ts'

test('a row is yellow when the server says so, and open until somebody has looked at it', () => {
  // The first four spellings count as yes; other capitals, "yes", 2 and a missing flag don't.
  const flags = [true, 1, 'true', '1', 'True', 'TRUE', 'yes', 2, undefined]
  expect(flags.map((needs_review) => panktiPeeli({ needs_review }))).toEqual([
    ...Array(4).fill(true),
    ...Array(5).fill(false),
  ])
  const rows = [
    { id: 'blank', reviewed_at: '  ' },
    { id: 'looked', reviewed_at: '2026-01-05' },
    { id: '', item_id: '' },
    { item_id: 7 },
  ].map((row) => ({ needs_review: 1, ...row }))
  // Blank review times count as not looked at, so only "looked" is closed.
  expect(peeliBaaki(rows)).toBe(3)
  // The number 7 is matched by the text "7", but an empty id matches nothing: the row without an
  // id stays open.
  expect(peeliBaaki(rows, new Set(['blank', '7', '']))).toBe(1)
})

test('a row is named with its size, once', () => {
  // The size is left out when the name already tells it, even in another unit, as 1 L for 1000, or
  // when it is no size at all.
  const rows = [
    { size: '180 ML' },
    { size: '750', name: 'Kingbird 750' },
    { name: 'Kingbird 1 L', size: '1000' },
    { size: 'N/A' },
  ]
  const names = rows.map((row) => panktiNaam({ name: 'Kingbird', ...row }))
  expect(names).toEqual(['Kingbird 180 ML', 'Kingbird 750', 'Kingbird 1 L', 'Kingbird'])
})

test('the rows lie under the first name that holds a list', () => {
  // A text under items is passed over for the list under rows, and entries that aren't objects are
  // dropped.
  expect(parchePanktiyan({ items: 'none', rows: [{ id: 1 }, 'x'] })).toEqual([{ id: 1 }])
  expect([parchePanktiyan({}), parchePanktiyan(undefined)]).toEqual([[], []])
})

test('a suggestion is a whole number, 0 included', () => {
  // 4.7 is cut down to 4, not rounded up; negative numbers and words give undefined.
  const given = ['5', 0, 4.7, -1, 'abc', null, undefined]
  expect(given.map((suggested_quantity) => sujhaavGinti({ suggested_quantity }))).toEqual([
    5,
    0,
    4,
    ...Array(4).fill(undefined),
  ])
})

test('why a row is yellow is told in the reader’s language, in Hindi by the server’s own words', async () => {
  const bhasha = new Bhasha()
  await bhasha.change('hi')
  const t = bhasha.of(saleSheetTexts)
  const row = { review_code: 'quantity_low', review_reason: 'Too few' }
  // An English reason isn't shown to a Hindi reader; the text for the code is used instead.
  expect(panktiWajah('hi', t, row)).toBe(t.countTooLow)
  const known = { ...row, review_reason: ' 8 या 3 ' }
  expect([panktiWajah('hi', t, known), panktiWajah('kn', t, known)]).toEqual(['8 या 3', t.countTooLow])
  // "toString" is inherited by every object, so a plain lookup would find it; it must end at the
  // general text.
  expect(panktiWajah('hi', t, { review_code: 'toString' })).toBe(t.checkThisRow)
})

test('a refusal is read wherever it lies, and names the item first', () => {
  // The first row has both ids, so it answers to "a" and not to "b". The row "d" is listed without
  // stock, and "x" is skipped.
  const rows = [{ item_id: 'a', id: 'b', stock: 4 }, { id: 'c', available_stock: 0, quantity: 2 }, { id: 'd' }, 'x']
  const body = { status: ' sale_exceeds_stock ', error: 'Sale exceeds stock', rows }
  for (const where of [{ body }, { data: body }, { errors: { server_body: body } }]) {
    const natija = JhagdaNatija.of(new ApiResponse({ success: false, ...where }))
    expect(natija).toMatchObject({ code: 'sale_exceeds_stock', said: undefined })
    expect([...jhagdaIds(natija)]).toEqual(['a', 'c', 'd'])
    const found = ['a', 'b', 'c', 'd'].map((id) => jhagdaStock(natija, id))
    // A stock of 0 is told as "0", while a missing sale becomes a dash.
    expect(found).toEqual([{ stock: '4', sale: '—' }, undefined, { stock: '0', sale: '2' }, undefined])
  }
  expect(JhagdaNatija.fromBody({ status: 'rows_not_reviewed', message: 'पहले देखें' }).said).toBe('पहले देखें')
  expect(JhagdaNatija.fromBody('<html>')).toMatchObject({ code: '', said: undefined })
})
