/*
 * Serves the finance routes for a firm's bank accounts: their list, creation, reading and editing,
 * a summary of the month, and their transactions. Handlers take the caller from world.who, find
 * accounts through BankAccounts on that person's behalf, and answer through accountJson or
 * entryJson, which turn the inner names into the snake_case of the API. Input passes through
 * textOf and rupeesOf, and a refuse ends the request, so values are read before anything is
 * stored. After the opening balance, money moves here only through accounts.book, never by setting
 * a balance.
 */
import { toPaise } from '#core/money/rupees.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { readDateTime } from '#core/time/readTime.ts'
import { done, fieldsOf, isRupees, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { available, availableOd, type BankAccount, BankAccounts, type BankEntry } from './BankAccounts.ts'

const ACCOUNTS = '/api/finance/bank-accounts'
const RUNS_THE_SHOP = ['owner', 'admin', 'manager'] as const
/**
 * The types a person may enter by hand. Entries of other types exist, such as bank_charges or
 * od_usage, but posting one is refused with 422.
 */
const ENTERED = ['deposit', 'withdrawal', 'od_repayment']

type Fields = Record<string, unknown>

export default area((api, world) => {
  const accounts = world.get(BankAccounts)
  const maySee = (me: Person) => mayOnly(me, [...RUNS_THE_SHOP, 'assistant_manager'], 'see bank accounts')
  const mayChange = (me: Person) => mayOnly(me, RUNS_THE_SHOP, 'change bank accounts')
  /** Newest first, also those of one moment. */
  const entriesOf = ({ id }: BankAccount) =>
    accounts.entries
      .filter(({ accountId }) => accountId === id)
      .reverse()
      .toSorted((a, b) => b.createdAt.getTime() - a.createdAt.getTime())

  api.get(ACCOUNTS, (c) => {
    // Only the exact text "true" filters. With "false" or no parameter, inactive accounts are
    // listed too.
    const isWanted = (account: BankAccount) => account.isActive || c.req.query('is_active') !== 'true'
    const found = accounts.of(world.who(c)).filter(isWanted).map(accountJson)
    const pages = { page: 1, page_size: 100, total_pages: 1, total_count: found.length }
    return done({ bank_accounts: found, count: found.length, total: found.length, ...pages })
  })

  api.post(ACCOUNTS, async (c) => {
    const me = world.who(c)
    mayChange(me)
    const fields = await fieldsOf(c)
    // An empty text counts as missing, and the refusal names the field.
    const needed = (key: string) => textOf(fields, key) || refuse(422, `${key} is missing`)
    const [accountNumber, ifscCode] = [needed('account_number'), needed('ifsc_code')]
    // Number and IFSC code must both match. An account with deletedAt set doesn't count, so its
    // number can be entered again.
    const isSame = (one: BankAccount) =>
      one.accountNumber === accountNumber && one.ifscCode === ifscCode && !one.deletedAt
    if (accounts.of(me).some(isSame)) refuse(409, { message: 'This account is there already' })
    // The remaining fields are checked while this object is built, so a refusal leaves
    // accounts.all as it was. The opening balance has no lower bound and may be negative, while
    // od_limit and od_interest_rate start at 0.
    const account: BankAccount = {
      id: crypto.randomUUID(),
      tenantId: me.tenantId,
      bankName: needed('bank_name'),
      accountNumber,
      holderName: needed('account_holder_name'),
      ifscCode,
      branchName: textOf(fields, 'branch_name') || null,
      accountType: needed('account_type'),
      balance: rupeesOf(fields, 'opening_balance', Number.NEGATIVE_INFINITY),
      odLimit: rupeesOf(fields, 'od_limit'),
      usedOd: 0,
      odInterestRate: rupeesOf(fields, 'od_interest_rate'),
      isActive: true,
      isDefault: false,
      notes: textOf(fields, 'notes') || null,
      createdBy: me.id,
      createdAt: world.clock.now(),
      deletedAt: null,
    }
    accounts.all.push(account)
    // Only the boolean true counts. The account is stored with isDefault false, and makeMain alone
    // raises the flag.
    if (fields.is_default === true) accounts.makeMain(account)
    return done({ bank_account: accountJson(account), message: 'Bank account created' }, undefined, 201)
  })

  api.get(`${ACCOUNTS}/:id`, (c) => {
    const me = world.who(c)
    maySee(me)
    return done({ bank_account: accountJson(accounts.withId(me, c.req.param('id'))) })
  })

  /** null empties branch and notes, and leaves everything else. */
  api.put(`${ACCOUNTS}/:id`, async (c) => {
    const me = world.who(c)
    mayChange(me)
    const account = accounts.withId(me, c.req.param('id'))
    const fields = await fieldsOf(c)
    // A missing or null amount keeps the old one, but 0 is a real amount and replaces it.
    const amountOr = (key: string, before: number) => (fields[key] == null ? before : rupeesOf(fields, key))
    const odLimit = amountOr('od_limit', account.odLimit)
    const odInterestRate = amountOr('od_interest_rate', account.odInterestRate)
    // Both amounts have been read by now, so a bad od_interest_rate is refused before the new
    // od_limit is written.
    Object.assign(account, { odLimit, odInterestRate })
    account.bankName = textOf(fields, 'bank_name') || account.bankName
    account.holderName = textOf(fields, 'account_holder_name') || account.holderName
    // Unlike the names above, branch and notes don't fall back to the old value: a body that
    // leaves them out empties them as null does.
    account.branchName = textOf(fields, 'branch_name') || null
    account.notes = textOf(fields, 'notes') || null
    if (typeof fields.is_active === 'boolean') account.isActive = fields.is_active
    if (fields.is_default === true) accounts.makeMain(account)
    // Takes the flag from this account without handing it to another, so a firm may end up with no
    // main account.
    if (fields.is_default === false) account.isDefault = false
    return done({ bank_account: accountJson(account), message: 'Bank account updated' })
  })

  api.get(`${ACCOUNTS}/:id/summary`, (c) => {
    const me = world.who(c)
    maySee(me)
    const account = accounts.withId(me, c.req.param('id'))
    // Cuts the business day to its month: 2026-01-31 becomes 2026-01.
    const monthOf = (time: Date) => businessToday(time).slice(0, 7)
    const month = monthOf(world.clock.now())
    // An entry without a date counts in the month in which it was made.
    const entries = entriesOf(account).filter(({ date, createdAt }) => monthOf(date ?? createdAt) === month)
    // Adds whole paise and divides once at the end, since adding fractions of rupees drifts: 0.1 +
    // 0.2 is summed as 10 + 20 and gives 0.3.
    const sumOf = (isWanted: (type: string) => boolean) =>
      entries.filter(({ type }) => isWanted(type)).reduce((paise, { amount }) => paise + toPaise(amount), 0) / 100
    // Overdraft entries are in neither sum but still in the count: a withdrawal of 200, charges of
    // 59 and an od_repayment of 5,000 give withdrawals of 259 and a count of 3. The percentage is
    // 24 for 120,000 used of 500,000, and 0 without a limit, which avoids dividing by zero.
    const summary = {
      account: accountJson(account),
      total_deposits_this_month: sumOf((type) => type === 'deposit'),
      // Also what the bank takes for itself.
      total_withdrawals_this_month: sumOf((type) => type !== 'deposit' && !type.startsWith('od_')),
      transaction_count: entries.length,
      od_utilization_percent: account.odLimit ? (account.usedOd / account.odLimit) * 100 : 0,
      last_reconciliation_date: null,
    }
    return done({ summary })
  })

  api.get(`${ACCOUNTS}/:id/transactions`, (c) => {
    const me = world.who(c)
    maySee(me)
    const entries = entriesOf(accounts.withId(me, c.req.param('id')))
    const limit = Number(c.req.query('limit') ?? 50)
    const transactions = entries.slice(0, limit).map((entry) => entryJson(entry, me))
    // The total is taken before the cut by limit, so the client can see that there are more.
    return done({ transactions, limit, offset: 0, total: entries.length })
  })

  api.post(`${ACCOUNTS}/:id/transactions`, async (c) => {
    const me = world.who(c)
    mayChange(me)
    const account = accounts.withId(me, c.req.param('id'))
    const fields = await fieldsOf(c)
    const type = textOf(fields, 'transaction_type')
    if (!ENTERED.includes(type)) refuse(422, 'Unknown transaction_type')
    // The amount must be at least one paisa. Its direction comes from the type, not from a sign.
    const amount = rupeesOf(fields, 'amount', 0.01)
    // A missing date refuses while the argument is built, before book touches the balance.
    const entry = accounts.book(account, {
      id: crypto.randomUUID(),
      type,
      amount,
      reference: textOf(fields, 'bank_reference_no') || null,
      date: readDateTime(textOf(fields, 'transaction_date')) ?? refuse(422, 'transaction_date is missing'),
      description: textOf(fields, 'description'),
      createdBy: me.id,
    })
    return done({ transaction: entryJson(entry, me), message: 'Transaction recorded' }, undefined, 201)
  })
})

/**
 * Hands back the field as a number or ends the request with 422. least is the smallest amount
 * allowed, 0 unless the caller says otherwise.
 */
function rupeesOf(fields: Fields, key: string, least = 0): number {
  const value = fields[key]
  return isRupees(value, least) ? value : refuse(422, `${key} is no amount`)
}

/**
 * Both available amounts are worked out anew for each answer, so they follow balance and usedOd.
 * updated_at repeats the creation time, as no time of change is kept.
 */
const accountJson = (account: BankAccount) => ({
  id: account.id,
  tenant_id: account.tenantId,
  bank_name: account.bankName,
  account_number: account.accountNumber,
  account_holder_name: account.holderName,
  ifsc_code: account.ifscCode,
  branch_name: account.branchName,
  branch_address: null,
  account_type: account.accountType,
  current_balance: account.balance,
  od_limit: account.odLimit,
  used_od_amount: account.usedOd,
  available_od: availableOd(account),
  total_available_balance: available(account),
  od_interest_rate: account.odInterestRate,
  is_active: account.isActive,
  is_default: account.isDefault,
  notes: account.notes,
  created_by: account.createdBy,
  created_at: account.createdAt.toISOString(),
  updated_at: account.createdAt.toISOString(),
  deleted_at: account.deletedAt?.toISOString() ?? null,
})

/**
 * The tenant comes from the person asking. reference_type and reference_id tell what the entry is
 * about, such as a sale, and are null for those entered by hand through the route above.
 */
const entryJson = (entry: BankEntry, { tenantId }: Person) => ({
  id: entry.id,
  bank_account_id: entry.accountId,
  tenant_id: tenantId,
  transaction_type: entry.type,
  amount: entry.amount,
  balance_before: entry.balanceBefore,
  balance_after: entry.balanceAfter,
  od_used_before: entry.odUsedBefore,
  od_used_after: entry.odUsedAfter,
  reference_type: entry.about?.type ?? null,
  reference_id: entry.about?.id ?? null,
  bank_reference_no: entry.reference,
  transaction_date: entry.date?.toISOString() ?? null,
  description: entry.description,
  notes: null,
  is_reconciled: false,
  created_by: entry.createdBy,
  created_at: entry.createdAt.toISOString(),
  updated_at: entry.createdAt.toISOString(),
})
