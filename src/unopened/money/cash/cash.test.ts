/*
 * Checks the wording of refusals, the titles and signs of cash entries, the grouping of the
 * history by day, and the resetting of balances by an admin. The first three call plain functions
 * with small inputs. The reset tests share reset(), which signs in to a test app, reads the team's
 * balances and prepares a BalanceReset for two people. They then disturb the server or its cash
 * book and compare the balances held there before and after, so that what counts is the cash
 * itself and not what the screen believes.
 */
import { expect, test, vi } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { People } from '#backend/people/People.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { readCashTransaction } from '#data/money/cash/CashTransaction.ts'
import { byPerson } from '#data/money/cash/TeamCashBalance.ts'
import { BalanceReset } from './BalanceReset.ts'
import { classifyCashRequestError } from './cashRequestError.ts'
import { entryTitle, isCredit, typeLabel } from './entryLook.ts'
import { dayTitle, groupByDay } from './historyDays.ts'

// Each row gives the fields of the refusal, the icon, the message and, where it matters, the hint.
// A row without a hint leaves the hint unchecked.
test.each([
  [
    { said: 'insufficient balance: request is for 1500 but user has 200.50' },
    'balance',
    "You're requesting ₹1500.00 but they only have ₹200.50 available.",
    '💡 Try requesting less than ₹200.50 or contact your manager to request cash.',
  ],
  [
    { said: 'executive has 0.00' },
    'balance',
    'They currently have no cash available.',
    '💡 Contact your manager to request cash before trying again.',
  ],
  [{ mayHaveArrived: false }, 'network', 'Unable to connect to the server. Please check your internet connection.'],
  [
    { said: 'amount must be positive' },
    'validation',
    'Amount must be positive',
    '💡 Please check all required fields and try again.',
  ],
  [{ reason: 'denied', statusCode: 403 }, 'unauthorized', "You don't have permission to perform this action."],
  [{ said: 'permission denied' }, 'unauthorized', "You don't have permission to perform this action."],
  [
    { statusCode: 500, said: 'Sorry' },
    'server',
    "Our servers are experiencing issues. This has been logged and we're working on it.",
  ],
  [{ said: 'ask for  less\nthan 1500  %!s(func() string=0x1f)' }, 'error', 'Ask for less than 1500'],
  [{}, 'error', 'Failed to create cash request'],
] as const)('the refusal %o is about %s', (refusal, icon, message, hint?: string) => {
  // The row is spread last, so its statusCode replaces the 400. The empty row expects a plain
  // error and not a network one, so a response that says nothing of mayHaveArrived has to count as
  // one that may have arrived.
  expect(classifyCashRequestError(new ApiResponse({ success: false, statusCode: 400, ...refusal }))).toMatchObject({
    icon,
    message,
    ...(hint && { hint }),
  })
})

test('an entry is named by whom its description names, else by its type', () => {
  // The type defaults to a sale, so the first two titles can come from nothing but the
  // description. The bracketed part, as in "(shop 2)", is cut off.
  const title = (description: string, transactionType = 'sale') => entryTitle({ description, transactionType })
  expect([
    title('Cash from Ravi (shop 2)'),
    title('Paid for Tea (monthly)'),
    title('', 'request_given'),
    title('Cash counted', 'round_off'),
    title('', 'collection_given'),
  ]).toEqual(['Received from Ravi', 'Sent to Tea', 'Money Sent', 'Cash counted', 'Cash Submitted'])
  // The capital in "Submission" checks that case doesn't matter for a debit. The type nobody knows
  // counts as money in because its amount is positive, and admin_adjustment as money out through
  // its minus alone.
  const entries = [
    ['Submission', 500],
    ['adjustment_credit', 500],
    ['nobody_knows', 500],
    ['admin_adjustment', -500],
    ['collection_given', -500],
  ] as const
  const looks = entries.map(([type, amount]) => [isCredit({ transactionType: type, amount }), typeLabel(type)])
  expect(looks).toEqual([
    [false, 'Submission'],
    [true, 'Adjustment Credit'],
    [true, 'Nobody Knows'],
    [false, 'Admin Adjustment'],
    [false, 'Cash Submitted'],
  ])
})

test('the history stands under the days of its entries, in the server’s order', () => {
  // Fixes the local zone at five and a half hours ahead of UTC, since the day of an entry with a Z
  // depends on it.
  vi.stubEnv('TZ', 'Asia/Kolkata')
  const today: IsoDay = '2026-03-12'
  const entry = (id: string, time?: string) => objectOf(readCashTransaction)({ id, transaction_date: time })
  // Entry b, at 18:30:01 UTC on 5 March, is one second past midnight on Friday the 6th. Entry d,
  // at 19:00 UTC on the 10th, is 00:30 on the 11th and so joins a under Yesterday. Entry c has no
  // time and falls under Today, and e is a bare date that must stay on the 5th.
  const days = groupByDay(
    [
      entry('a', '2026-03-11T23:59:00'),
      entry('b', '2026-03-05T18:30:01Z'),
      entry('c'),
      entry('d', '2026-03-10T19:00:00Z'),
      entry('e', '2026-03-05'),
    ],
    today,
  )
  // Six days back still gets the name of its weekday, and seven days back gets the full date. Days
  // stand in the order in which they first turn up, so d moves up to a and opens no second group.
  expect([...days].map(([day, all]) => [dayTitle(day, today), all.map(({ id }) => id).join('')])).toEqual([
    ['Yesterday', 'ad'],
    ['Friday', 'b'],
    ['Today', 'c'],
    ['March 5, 2026', 'e'],
  ])
})

/** The admin has chosen two people, who are to hold ₹500. */
async function reset() {
  // The balances are read before BalanceReset is made, which gives it a picture of the team that
  // later tests let go stale.
  const phone = testApp()
  await signIn(phone, '9000000002')
  const { app, world } = phone
  const team = byPerson((await app.get(CashClient).getTeamBalances()).data!)
  const state = new BalanceReset(app, team)
  const book = world.get(CashBook)
  const [manager, salesman] = ['9000000003', '9000000006'].map((number) => world.get(People).known(number))
  // Turns off the setting for everybody first, so that the choices made one by one below are what
  // counts.
  state.setForAll(false)
  for (const { userId } of team) state.choose(userId, userId === manager!.id || userId === salesman!.id)
  state.change({ balance: '500', reason: 'audit_fix' })
  // Reads the book of the test server anew on each call, in the order of team, so two results can
  // be compared place by place.
  const held = () => team.map(({ userId }) => book.balance(world.get(People).withId(userId)!))
  return { ...phone, state, held, book, salesman: salesman!, team }
}

test('only those who were chosen hold the new amount, though the answer got lost', async () => {
  const { state, order, held, team } = await reset()
  const before = held()
  // Has to be ordered before send. The reset reaches the server and its answer is cut off, yet
  // send must still find out that both people were set.
  await order('fail', { path: '/api/finance/cash/admin', cut: true })
  expect(await state.send()).toBe(2)
  const isChosen = (at: number) => state.isChosen(team[at]!.userId)
  // Whoever was chosen holds exactly 500, whatever he had before, and the others keep their old
  // balance.
  expect(held()).toEqual(before.map((rupees, at) => (isChosen(at) ? 500 : rupees)))
})

test('nobody chosen is nobody, and not everybody', async () => {
  const { state, held, team, sent } = await reset()
  const before = held()
  for (const { userId } of team) state.choose(userId, false)
  // An array is filled from left to right, so held() is read after send has ended.
  expect([state.isWhole, await state.send(), held()]).toEqual([false, undefined, before])
  // Nothing changed could also mean that the server turned the call down, so this checks that no
  // such call went out at all.
  expect(sent.filter((call) => call.startsWith('POST /api/finance'))).toEqual([])
})

test('a forgotten amount takes no cash from anybody', async () => {
  const { state, held } = await reset()
  const before = held()
  // Empty text must not be taken for 0, which would empty the balances of both people.
  state.change({ balance: '' })
  expect([state.isWhole, await state.send(), held()]).toEqual([false, undefined, before])
})

test('a sale that came in while the sheet stood open is not wiped out', async () => {
  const { state, book, salesman, held } = await reset()
  // Goes into the book after the balances were read, so the reset still rests on the older figure.
  // The balances to compare with are taken after it, with the 700 in them.
  book.add({ person: salesman, shopId: salesman.shopIds[0]!, amount: 700, type: 'sale' })
  const before = held()
  expect([await state.send(), state.saving.state, held()]).toEqual([undefined, 'refused', before])
})

test('a sale that came in meanwhile is not wiped out by sending the reset again', async () => {
  const { state, order, book, salesman, held, clock } = await reset()
  const path = '/api/finance/cash'
  await order('delay', { path: `${path}/admin`, ms: 60_000 })
  // Not awaited yet, because the answer is held back for a minute and the clock is moved by hand.
  // Awaiting it here would never end.
  const sending = state.send()
  await settle()
  // Ordered once the reset is under way, so that it is the later reading of the balances that
  // fails. With that reading gone, the outcome can't be told, and the state is unknown.
  await order('fail', { path: `${path}/team-balances`, status: 400 })
  await clock.move(60_000)
  expect([await sending, state.saving.state]).toEqual([undefined, 'unknown'])
  // The reset did arrive, so the salesman holds 500 and now 1200. Sending the same reset blindly
  // again would bring him back to 500 and lose the sale.
  book.add({ person: salesman, shopId: salesman.shopIds[0]!, amount: 700, type: 'sale' })
  const after = held()
  expect([await state.send(), state.saving.state, held()]).toEqual([undefined, 'unknown', after])
  // The second try took in the fresh balances, 500 for the manager and 1200 for the salesman, and
  // still left them alone. Sorting makes the order of the team irrelevant.
  expect(state.seen?.map(({ currentBalance }) => currentBalance).sort((a, b) => a - b)).toEqual([500, 1200])
})
