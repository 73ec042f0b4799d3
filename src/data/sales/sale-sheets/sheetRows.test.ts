import { expect, test } from 'vitest'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { JhagdaNatija, jhagdaIds, jhagdaStockLine } from './JhagdaNatija.ts'
import { panktiNaam, panktiPeeli, panktiWajah, parchePanktiyan, peeliBaaki, sujhaavGinti } from './sheetRows.ts'

test('a row is yellow when the server says so, and open until somebody has looked at it', () => {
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
  expect(peeliBaaki(rows)).toBe(3)
  expect(peeliBaaki(rows, new Set(['blank', '7', '']))).toBe(1)
})

test('a row is named with its size, once', () => {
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
  expect(parchePanktiyan({ items: 'none', rows: [{ id: 1 }, 'x'] })).toEqual([{ id: 1 }])
  expect([parchePanktiyan({}), parchePanktiyan(undefined)]).toEqual([[], []])
})

test('a suggestion is a whole number, 0 included', () => {
  const given = ['5', 0, 4.7, -1, 'abc', null, undefined]
  expect(given.map((suggested_quantity) => sujhaavGinti({ suggested_quantity }))).toEqual([
    5,
    0,
    4,
    ...Array(4).fill(undefined),
  ])
})

test('why a row is yellow is never told in Latin letters', () => {
  const row = { review_code: 'quantity_low', review_reason: 'Too few' }
  expect(panktiWajah(row)).toBe('गिनती बहुत कम लगती है')
  expect(panktiWajah({ ...row, review_reason: ' 8 या 3 ' })).toBe('8 या 3')
  expect(panktiWajah({ review_code: 'toString' })).toBe('इस पंक्ति को जाँच लें')
})

test('a refusal is read wherever it lies, and names the item first', () => {
  const rows = [{ item_id: 'a', id: 'b', stock: 4 }, { id: 'c', available_stock: 0, quantity: 2 }, { id: 'd' }, 'x']
  const body = { status: ' sale_exceeds_stock ', error: 'Sale exceeds stock', rows }
  for (const where of [{ body }, { data: body }, { errors: { server_body: body } }]) {
    const natija = JhagdaNatija.of(new ApiResponse({ success: false, ...where }))
    expect(natija).toMatchObject({
      code: 'sale_exceeds_stock',
      message: 'बिक्री stock से ज़्यादा है — नीचे लाल पंक्तियाँ देखें',
    })
    expect([...jhagdaIds(natija)]).toEqual(['a', 'c', 'd'])
    const lines = ['a', 'b', 'c', 'd'].map((id) => jhagdaStockLine(natija, id))
    expect(lines).toEqual(['stock 4 · बिक्री —', undefined, 'stock 0 · बिक्री 2', undefined])
  }
  expect(JhagdaNatija.fromBody({ status: 'rows_not_reviewed', message: 'पहले देखें' }).message).toBe('पहले देखें')
  expect(JhagdaNatija.fromBody('<html>')).toMatchObject({ code: '', message: 'मंज़ूरी नहीं हो पाई — दोबारा देखिए' })
})
