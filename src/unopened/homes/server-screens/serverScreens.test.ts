/*
 * Covers what surrounds the server's pages: the order of the tabs, the account sheet, forms, taps
 * that call the server, and the figures and colours of cards, charts and themes. The form test
 * goes through one whole life of a form, and its steps build on each other: refused, corrected,
 * sent with the answer lost, reloaded, left. Most other tests are tables of input and expected
 * text.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { accountEntries } from './accountEntries.tsx'
import { FormState, fieldErrorsOf, readFormFields } from './FormState.ts'
import { axisAmount, barsOf, seriesOf } from './nodes/chartFigures.ts'
import { amountText } from './nodes/SummaryCard.tsx'
import { inkOn, readThemeOptions } from './nodes/ThemeSelector.tsx'
import { type NavItem, readScreenDocument } from './ScreenDocument.ts'
import { SDUIActionHandler } from './SDUIActionHandler.tsx'
import { SDUIProvider } from './SDUIProvider.ts'
import { arrangeTabs } from './shell/tabs.ts'

/**
 * Goes through the real reader, so fields that a case leaves out get the same defaults as in a
 * served document.
 */
const items = (...some: Partial<NavItem>[]) =>
  readScreenDocument({ navigation: { bottom_nav: some } }).navigation.bottomNav

// A salesman's home tab is called Sales. An item counts as the cash tab by its screen too, so
// 'money' becomes Cash and moves ahead of Reports. In the last case the sales list takes the place
// of home, and 'more' is dropped.
test.each([
  ['manager', items({ id: 'home' }, { id: 'inventory' }, { id: 'profile' }), 'Chat Home Stock'],
  ['salesman', items({ id: 'home' }, { id: 'inventory' }, { id: 'profile' }), 'Chat Sales Stock'],
  ['owner', items({ id: 'reports', label: 'Reports' }, { id: 'money', screen: 'finance' }), 'Chat Cash Reports'],
  ['owner', items({ id: 'home' }, { id: 'x', screen: 'sales_list' }, { id: 'more' }), 'Chat Sales'],
])('the tabs of a %s', (role, given, labels) => {
  expect(
    arrangeTabs(given, role)
      .map(({ label }) => label)
      .join(' '),
  ).toBe(labels)
})

test('the account sheet leads to what has no tab', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const ids = () => accountEntries(phone.app).map(({ id }) => id)
  expect(ids()).toEqual(['profile'])
  await phone.app.get(SDUIProvider).load()
  expect(ids()).toEqual(['day', 'pieces', 'settings', 'odd', 'profile'])
})

/**
 * Options come as plain texts or as pairs of value and label; the 5 is a number on purpose.
 */
const fields = readFormFields([
  { name: 'name', required: true },
  { name: 'phone', type: 'phone' },
  { name: 'kind', type: 'dropdown', options: ['FL-2', { value: 5, label: 'Five' }] },
])

test('a form: what the server refuses is told by field, and without an answer a shop is made once', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const count = () => phone.world.get(Shops).all.length
  const before = count()
  const state = new FormState(phone.app, '/api/admin/shops')
  expect(state.check(fields)).toBe(false)
  state.change('phone', '123')
  // Filling in leaves alone what somebody has typed, so the phone stays '123', and the text '5'
  // becomes the option's own value, the number 5.
  state.fill(fields, { name: 'Lake Wines', phone: '9', kind: '5' })
  expect(fields.map(({ name }) => state.valueOf(name))).toEqual(['Lake Wines', '123', 5])
  expect(await state.send(fields)).toMatchObject({ end: 'refused' })
  expect([...state.errors]).toEqual([['phone', 'सिर्फ़ अंक लिखें, पूरे 10 अंक चाहिए']])
  state.change('phone', '9876543210')
  // The shop is saved but its answer is cut off. The form can't know this, so it ends as 'unsure'
  // and keeps its values.
  await phone.order('fail', { path: '/api/admin/shops', method: 'POST', cut: true })
  expect(await state.send(fields)).toMatchObject({ end: 'unsure' })
  expect([count() - before, state.mayBeSaved, state.valueOf('name')]).toEqual([1, true, 'Lake Wines'])
  // One request was refused and one was cut off; a third would mean that the form had tried again
  // by itself and perhaps made a second shop.
  expect(phone.sent.filter((call) => call === 'POST /api/admin/shops')).toHaveLength(2)
  // After a reload, too: the empty form would make another one.
  const reloaded = new FormState(phone.app, '/api/admin/shops')
  expect(reloaded.mayBeSaved).toBe(true)
  // Leaving the form ends the doubt, and the next one starts without the mark.
  reloaded.leave()
  expect(new FormState(phone.app, '/api/admin/shops').mayBeSaved).toBe(false)
})

// A 503 leaves open whether the call took effect, while a 403 is told as a matter of the role.
test.each([
  [503, 'notKnownYet'],
  [403, 'role'],
] as const)('a tap that is answered by %i promises no other try', async (status, said) => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  await phone.order('fail', { path: '/api/shops', status })
  await new SDUIActionHandler(phone.app).handle({ type: 'api_call', api: '/api/shops', args: {} })
  const { notKnownYet } = phone.app.get(Bhasha).of(formTexts)
  expect(snacks.shown?.text).toContain(said === 'notKnownYet' ? notKnownYet : said)
})

// Several messages for one field are joined, with empty ones left out. The entries `code` and ''
// aren't told, and a number becomes text.
test.each([
  [
    { name: ['one', '', 'two'], code: 'x', '': 'y', size: 5 },
    { name: 'one, two', size: '5' },
  ],
  [['name'], {}],
  [undefined, {}],
])('the errors %j are %j', (errors, told) => expect(Object.fromEntries(fieldErrorsOf(errors))).toEqual(told))

// 150,000 is 1.5 times 100,000, hence "1.5L". The 'indian' format rounds to whole rupees and
// groups the digits as 12,34,567.
test.each([
  [150_000, undefined, '₹1.5L'],
  [2500, 'compact', '₹2.5K'],
  [999, undefined, '₹999'],
  [1_234_567.4, 'indian', '₹ 12,34,567'],
])('%d as %s is %s', (rupees, format, text) => expect(amountText(rupees, format)).toBe(text))

test('charts', () => {
  const data = {
    day: { cash: '20', upi: 0 },
    records: [
      { at: '2026-03-07', a: 4 },
      { at: 'Old Oak Wines', a: 'x' },
    ],
  }
  expect(barsOf([{ field: 'day.cash', label: 'Cash', color: 'red' }, { label: 'no field' }, 'no bar'], data)).toEqual([
    { label: 'Cash', value: 20, tone: 'var(--navy)' },
  ])
  // Bars that are all zero give no chart.
  expect(barsOf([{ field: 'day.upi' }], data)).toEqual([])
  const asked = { xField: 'at', yFields: ['a', 'net_sale'], colors: ['#0B6E69'] }
  // What isn't a number, or is missing, counts as 0. The largest value is 4 and `top` is 4.8,
  // which leaves a fifth of it free above. The second series has no colour in the list and gets a
  // default one.
  expect(seriesOf(data, asked)).toMatchObject({
    series: [
      { name: 'A', values: [4, 0], tone: '#0b6e69ff' },
      { name: 'Net Sale', tone: '#e91e63' },
    ],
    labels: ['07/03', 'Old Oak …'],
    top: 4.8,
  })
  expect(seriesOf(data, { ...asked, yFields: [] })).toBeUndefined()
  expect([150_000, 12_400, 999.4].map(axisAmount)).toEqual(['1.5L', '12k', '999'])
})

test('themes: "cool_white" is kept as "light", and each swatch can be seen', () => {
  expect(readThemeOptions([{ id: 'cool_white', label: 'Cool' }, { id: 'dark' }])).toEqual([
    { key: 'light', label: 'Cool', preview: 'ffffff' },
  ])
  expect(readThemeOptions({})).toEqual([])
  // Dark swatches get light ink and light ones get dark ink.
  expect([inkOn('#12141cff'), inkOn('#ffffffff')]).toEqual(['rgb(255 255 255 / 90%)', 'var(--ink-soft)'])
})
