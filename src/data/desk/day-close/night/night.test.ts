/*
 * Checks the night form from typed text to stored version: first the draft alone, with its exact
 * text and the entries it refuses, then the client against a test backend. The client tests share
 * one setup for yesterday's night, which turns a submit into a cash total or a failure code.
 * Several also count the versions in the backend, as a code alone doesn't show whether a form was
 * stored.
 */
import { expect, test } from 'vitest'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { testCorrections } from '#data/desk/corrections/testCorrections.ts'
import { CorrectionNightClient } from './CorrectionNightClient.ts'
import { fittingLabel, NightDraft, type NightFields } from './NightDraft.ts'

type Json = Record<string, unknown>

/**
 * The cash is 1 × 2000 + 3 × 500 = 3500, the total that later tests expect: ' 003 ' is trimmed and
 * read as 3, and the empty count drops out.
 */
const FORM: NightFields = {
  noteCounts: { 2000: '1', 500: ' 003 ', 1: '' },
  upiRows: [
    { label: 'Paytm', amount: '150.00' },
    { label: ' 2026 ', amount: '10.5' },
  ],
  expenseRows: [{ label: '__proto__', amount: '0.07' }],
  counted: true,
  upiNone: false,
  expensesNone: false,
}
const EMPTY = [{ label: '', amount: '' }]
const NONE: Partial<NightFields> = {
  noteCounts: {},
  upiNone: true,
  upiRows: EMPTY,
  expensesNone: true,
  expenseRows: [],
}
const draft = (changed: Partial<NightFields> = {}) => new NightDraft({ ...FORM, ...changed })
const rows = (count: number, amount = '1') => Array.from({ length: count }, (_, i) => ({ label: `${i}`, amount }))

test('the text of a form has the notes from the largest down, and the entries as they were typed', () => {
  const text = '{"denominations":{"2000":1,"500":3},"upi":{"Paytm":150,"2026":10.5},"expenses":{"__proto__":0.07}}'
  expect(draft().json).toBe(text)
  expect(draft(NONE).json).toBe('{"denominations":{},"upi":{},"expenses":{"confirmed none":0}}')
})

test('a description takes as much as the form can hold', () => {
  // The whole text has 68 bytes, as each Devanagari code point takes three. Dropping the last one
  // leaves 65, dropping the next leaves 62, which fits into 64. So the cut can fall inside a word.
  expect(fittingLabel('बिजली का बिल और चाय नाश्ता', '')).toBe('बिजली का बिल और चाय नाश्')
  expect(fittingLabel('Chai and snacks ', 'Chai and snacks')).toBe('Chai and snacks ')
  const full = 'x'.repeat(64)
  expect([fittingLabel(`a${full}`, full), fittingLabel(full, full)]).toEqual([undefined, full])
})

// Each row changes one part of a valid form. Some go just past a limit: 500001 × 2000 is
// 1,000,002,000 against 1,000,000,000 in cash, and two amounts of 500000000.01 pass singly but
// make 100,000,000,002 paise against 100,000,000,000. The long label has 8 × 9 = 72 bytes.
test.each<[string, Partial<NightFields>]>([
  ['a count that nobody has confirmed', { counted: false }],
  ['a note that isn’t counted here', { noteCounts: { 1000: '1' } }],
  ['half a note', { noteCounts: { 10: '1.5' } }],
  ['eight digits', { noteCounts: { 1: '10000000' } }],
  ['more cash than a shop can have', { noteCounts: { 2000: '500001' } }],
  ['rows under "none"', { upiNone: true }],
  ['no row', { upiRows: [] }],
  ['a blank row beside a filled one', { upiRows: [...FORM.upiRows, ...EMPTY] }],
  ['65 rows', { upiRows: rows(65) }],
  ['the same label twice', { upiRows: [...rows(1), { label: ' 0', amount: '2' }] }],
  ['a label of more than 64 bytes', { upiRows: [{ label: 'रात'.repeat(8), amount: '1' }] }],
  ['no amount', { upiRows: rows(1, '') }],
  ['a comma', { upiRows: rows(1, '1,250') }],
  ['three decimals', { upiRows: rows(1, '1.125') }],
  ['too much in all', { upiRows: rows(2, '500000000.01') }],
])('%s is no form', (_, changed) => {
  expect(() => draft(changed).json).toThrow('invalid')
})

async function atNight(phoneNumber = '9000000003') {
  const phone = await testCorrections(phoneNumber)
  const { me, group, world, clock } = phone
  const businessDay = addDays(businessToday(clock.now()), -1)
  const scope = { groupId: group.id, shopId: group.form.shopId!, userId: me.id, businessDay }
  const stillCurrent = () => true
  // Builds a new client for the same night on each call, as after a restart or in a second window:
  // what it knows of an earlier form comes from the phone's storage.
  const open = () => CorrectionNightClient.open(phone.open(), { scope, stillCurrent, isEnabled: stillCurrent })
  const versions = () => world.get(NightForms).all.filter(({ day }) => day === businessDay).length
  // Makes a value of either outcome, so that a refused form doesn't end the test: the receipt's
  // cash total, or the failure's code.
  const end = (client: CorrectionNightClient, form: NightDraft) =>
    client.submitNight(form).then(
      ({ formValues }) => formValues.cash_total,
      ({ code }) => code,
    )
  return { ...phone, scope, open, versions, end }
}
const ITEM = { path: '/api/sales/day-close/item', method: 'POST' }

test('a lost answer is found by the day, also after a restart, and two windows never send together', async () => {
  const { open, order, versions, end } = await atNight()
  const client = await open()
  expect(await client.loadDay()).toEqual({ acceptsNightInput: true, receipt: undefined, unsaved: undefined })
  await order('fail', { ...ITEM, cut: true })
  expect(await end(client, draft())).toBe('uncertain')
  // This form has another hash than the pending one, so it is turned down before anything is sent;
  // the single version below bears that out.
  expect(await end(client, draft(NONE))).toBe('uncertain')
  const found = await (await open()).loadDay()
  expect(found.receipt?.expenseEntries).toMatchObject([{ label: '__proto__' }])
  expect([found.unsaved, versions()]).toEqual([undefined, 1])
  // Both windows start at once with the same form. One gets its total of 0, the other finds the
  // step taken and answers 'uncertain'. Either may win, so the results are sorted.
  const both = await Promise.all([client, await open()].map((window) => end(window, draft(NONE))))
  expect([both.toSorted(), versions()]).toEqual([[0, 'uncertain'], 2])
})

test('a form whose outcome is unknown holds up every other one, and goes again as it was', async () => {
  const { open, order, versions, end } = await atNight()
  const client = await open()
  await end(client, draft())
  const edited = draft({ noteCounts: { 100: '7' } })
  await order('fail', { ...ITEM, status: 504 })
  expect(await end(client, edited)).toBe('uncertain')
  const later = await open()
  const day = await later.loadDay()
  expect(day).toMatchObject({ receipt: { formValues: { cash_total: 3500 } }, unsaved: { fields: edited.fields } })
  expect(await end(later, draft(NONE))).toBe('uncertain')
  // This refusal is of the second try only: the first may still be on its way.
  await order('fail', { ...ITEM, status: 500 })
  expect(await end(later, edited)).toBe('uncertain')
  // On a first try a 500 would set isDone. Here the form was already pending, which makes it a
  // repeat, and so it stays open.
  expect((await later.look()).unsaved?.isDone).toBe(false)
  // Rebuilt from the stored fields, the draft has the same text and hash, so it may go again: 7 ×
  // 100 = 700.
  expect(await end(later, new NightDraft(day.unsaved!.fields))).toBe(700)
  expect([versions(), (await later.look()).unsaved]).toEqual([2, undefined])
})

test.each([
  [422, 'held'],
  [409, 'changed'],
  [500, 'uncertain'],
])('after a refusal with %i the day frees the form', async (status, code) => {
  const { open, order, versions, end } = await atNight()
  const client = await open()
  await order('fail', { ...ITEM, status })
  expect(await end(client, draft())).toBe(code)
  // The next submit depends on this look: submitAlone compares hashes and ignores isDone, so
  // another form would stay 'uncertain' until look has forgotten the refused one. The forgotten
  // form is returned one last time.
  expect((await client.look()).unsaved).toMatchObject({ isDone: true })
  expect(await end(client, draft(NONE))).toBe(0)
  expect(versions()).toBe(1)
})

test('a form that has never left the phone holds up nothing', async () => {
  const { open, platform, versions, end } = await atNight()
  const client = await open()
  const { fetch, connectivity } = platform
  Object.assign(connectivity, { kind: 'none' })
  platform.fetch = () => Promise.reject(new TypeError('Failed to fetch'))
  // 'unavailable' instead of 'uncertain' shows that mayHaveArrived was false. noteEnd then forgets
  // the form at once, so the next one needs no look in between.
  expect(await end(await open(), draft())).toBe('unavailable')
  Object.assign(connectivity, { kind: 'wifi' })
  platform.fetch = fetch
  expect(await end(client, draft(NONE))).toBe(0)
  expect(versions()).toBe(1)
})

test('only a receipt that agrees with the form line by line is one', async () => {
  const { open, codeWith, end } = await atNight()
  const client = await open()
  await end(client, draft())
  const receipt = (json: Json) => inside(json, 'guarded_night_receipt')
  const item = (json: Json) => (inside(json).items as Json[])[0]!
  const form = (json: Json) => item(json).form_values as Json
  const [entry, upi] = [
    (json: Json) => (receipt(json).expense_entries as Json[])[0]!,
    (json: Json) => form(json).upi as Json,
  ]
  // Each entry spoils one spot of a good answer. The last one must pass: 'taken' is no NightCode,
  // and a total that is off by 0.0000001 is accepted, while 0.01 too much is 'changed'.
  const spoilt: [code: string, spoil: (json: Json) => unknown][] = [
    ['others', (json) => (receipt(json).actor_id = inside(json).id)],
    ['held', (json) => (receipt(json).version = 0)],
    ['held', (json) => (receipt(json).input_sha256 = 'A'.repeat(64))],
    ['held', (json) => (receipt(json).item_id = inside(json).id)],
    ['changed', (json) => (item(json).ref_id = inside(json).id)],
    ['changed', (json) => (form(json).computed_by = 'app')],
    ['changed', (json) => (form(json).cash_total = 3500.01)],
    ['changed', (json) => (upi(json).Paytm = '150')],
    ['changed', (json) => (entry(json).declared_amount = 0.08)],
    ['changed', (json) => (entry(json).id = 'c')],
    ['changed', (json) => (inside(json).business_date = '2026-01-01')],
    ['disabled', (json) => ((json.guarded_night as Json).supported = 'true')],
    ['taken', (json) => (form(json).cash_total = 3500.0000001)],
  ]
  for (const [code, spoil] of spoilt) {
    expect(await codeWith(spoil, () => client.look(), '/day-close'), String(spoil)).toBe(code)
  }
})

/** The object below "day" at that path, to be changed. */
const inside = ({ day }: Json, ...names: string[]): Json => names.reduce((at, name) => at[name] as Json, day as Json)
