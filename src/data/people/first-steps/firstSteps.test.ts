/*
 * Tests how the answers about users, bank accounts and each shop's stock and sales become four
 * lines of state, and how a later check is merged into an earlier one. The server is two functions
 * that answer from a table, so every case is just its data and one expected string.
 */
import { expect, test } from 'vitest'
import { loadShuruatHaal } from './loadShuruatHaal.ts'
import { mergeShuruatHaal, shuruatKaam, type V2ShuruatHaal } from './V2ShuruatHaal.ts'

interface Answers {
  users?: unknown
  bank_accounts?: unknown
  /** Of each shop: its stock's status, and its approved sales. */
  shops: [status: string, records: unknown][]
}

/**
 * Spaces and capitals are there on purpose: a status is compared trimmed and in lower case.
 */
const APPROVED = [{ status: ' Approved ' }]

/** Every line as "state", with the shop that it names. */
async function check({ shops, ...lists }: Answers): Promise<[V2ShuruatHaal, string]> {
  const [first, second] = shops
  const haal = await loadShuruatHaal(
    {
      // Users and bank accounts get the same object, as each question reads only its own list from
      // it.
      ask: async (path, { shop_id }) =>
        path.includes('daily-sales') ? { records: (shop_id === 'a' ? first : second)![1] } : lists,
      stockState: async (id) => ({ status: (id === 'a' ? first : second)![0], canSell: false, message: '' }),
    },
    [{ id: ' ', name: 'Nowhere' }, ...shops.map((_, index) => ({ id: 'ab'[index]!, name: 'AB'[index]! }))],
  )
  // The shop with a blank id, put before the others, is never asked about, so neither a line nor
  // multiShop may show it.
  return [haal, shuruatKaam.map((kaam) => haal[kaam].haal + (haal[kaam].shopNaam ?? '')).join(' ')]
}

// In the second case two of three users count, since a missing is_active means active, and two are
// enough for the team. Shop A has its stock, so the line names B.
test.each<[string, Answers]>([
  ['baakiA baaki baaki baakiA', { users: [{}], bank_accounts: [], shops: [['none', []]] }],
  [
    'parkhiKePaasB hua hua baakiB',
    {
      users: [{ is_active: true }, { is_active: false }, {}],
      bank_accounts: [{ is_active: true, deleted_at: null }],
      shops: [
        ['applied', APPROVED],
        [' Submitted', [{ status: 'pending' }]],
      ],
    },
  ],
  [
    'hua baaki baaki hua',
    {
      users: [{}, { is_active: false }],
      bank_accounts: [{ is_active: false }, { deleted_at: '2026-01-01' }],
      shops: [
        ['applied', APPROVED],
        ['applied', APPROVED],
      ],
    },
  ],
  [
    'anjaanA anjaan anjaan anjaanB',
    {
      users: 'many',
      shops: [
        ['', APPROVED],
        ['applied', undefined],
      ],
    },
  ],
  ['anjaan hua hua anjaan', { users: [{}, {}], bank_accounts: [{}], shops: [] }],
])('first steps: %s', async (lines, answers) => {
  const [haal, found] = await check(answers)
  expect([found, haal.multiShop]).toEqual([lines, answers.shops.length > 1])
})

test('what failed keeps what was known, and everything else is new', async () => {
  const [old] = await check({ users: [{}], bank_accounts: [{}], shops: [['submitted', []]] })
  // Without a list of users, and with null for records, team and bikri are 'anjaan' and keep the
  // old 'baaki'. The empty list of accounts is an answer, so bank falls from 'hua' to 'baaki'.
  const [now] = await check({ bank_accounts: [], shops: [['applied', null]] })
  const merged = mergeShuruatHaal(old, now)
  expect(shuruatKaam.map((kaam) => merged[kaam].haal)).toEqual(['hua', 'baaki', 'baaki', 'baaki'])
})
