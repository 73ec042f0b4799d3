/*
 * Checks how cash records are read from loosely shaped answers, and how accepting or refusing ends
 * when an answer is lost or another phone was quicker. The reading tests feed plain objects to the
 * readers. The others call `manager()` for a signed-in app with a backend beside it, decide
 * through `cashDecision` or `CashClient`, and where money may move they compare the result with
 * the backend's `CashBook`. Each of them starts from 18,400 in the manager's hands.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { CashClient } from './CashClient.ts'
import { readCashHolding } from './CashHolding.ts'
import { effectiveStatus, openRequestsFor, readCashRequests, timeLeft } from './CashRequest.ts'
import { cashDecision } from './cashDecision.ts'

const REQUESTS = '/api/finance/cash/requests'
const COLLECTIONS = '/api/finance/cash/collections'
/**
 * The defaults stand before the entry, so a test names only the fields it is about and may still
 * replace `id` or `amount`.
 */
const read = (entry: object) => readCashRequests({ requests: [{ id: 'r', amount: 1, ...entry }] })[0]!

test('requests are read from wherever they lie, under all names that servers know', () => {
  const one = (id: string) => ({ id, amount: 1 })
  const ids = (json: unknown) => readCashRequests(json).map(({ id }) => id)
  // The id is trimmed to "a". A number, a blank id and an entry without an amount are dropped, and
  // `cash_requests` isn't looked at once `requests` is a list.
  expect(ids({ requests: [one(' a '), 7, one(' '), { id: 'none' }], cash_requests: [one('b')] })).toEqual(['a'])
  // null under the first name doesn't end the search, whereas a text there, as in the next check,
  // just gives an empty list.
  expect([ids({ requests: null, cash_requests: [one('b')] }), ids({ collections: [one('c')] })]).toEqual([['b'], ['c']])
  expect([ids([]), ids({ requests: 'none' })]).toEqual([[], []])
  expect(read({})).toMatchObject({ status: 'pending', requestDate: undefined, requester: { name: '' } })
  const beside = { requester: { id: 'u' }, requester_name: 'Ravi' }
  // The nested person has an id but no name, so the name comes from the flat field beside him.
  expect(read(beside).requester).toEqual({ id: 'u', name: 'Ravi', role: '' })
  const older = {
    executive_id: 'e',
    executive_name: 'Ravi',
    requested_from_id: '',
    notes: 'Rent',
    status: ' Approved ',
  }
  // Blank values must give way to the next source: the first name to `username`, `expires_at` to
  // `deadline_at`, and above the empty `requested_from_id` to `executive_id`. The amount arrives
  // as text and must become a number.
  const newer = {
    requester: { first_name: ' ', username: 'ravi9' },
    requester_id: 'u',
    amount: '1500.50',
    expires_at: '',
  }
  expect(read({ ...older, ...newer, deadline_at: '2024-05-01T10:00:00Z' })).toMatchObject({
    requestedFrom: { id: 'e', name: 'Ravi' },
    requester: { id: 'u', name: 'ravi9' },
    amount: 1500.5,
    reason: 'Rent',
    status: 'approved',
    expiresAt: new Date('2024-05-01T10:00:00Z'),
  })
})

test('a request runs out by itself, in the very second', () => {
  const request = read({ requested_from_id: 'me', expires_at: '2026-01-15T10:00:00Z' })
  const at = (time: string) => new Date(`2026-01-15T${time}Z`)
  // Minutes aren't turned into hours: 75 minutes before the end gives "75:00", 65 seconds give
  // "1:05", and at the end itself there is no time left to show.
  expect(['08:45:00', '09:58:55', '10:00:00'].map((time) => timeLeft(request, at(time)))).toEqual([
    '75:00',
    '1:05',
    undefined,
  ])
  // The end belongs to the expired side: one second earlier the request is still pending.
  expect([at('09:59:59'), at('10:00:00')].map((now) => effectiveStatus(request, now))).toEqual(['pending', 'expired'])
  expect(['me', ''].map((user) => openRequestsFor([request], user, at('09:00:00')).length)).toEqual([1, 0])
})

/** The manager, who is asked for 12,000 and has been handed 5,000. */
async function manager() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const { app, world } = phone
  const cash = app.get(CashClient)
  const shopId = world.get(Shops).all[0]!.id
  // Found by its amount, so the test data must keep a received request for 12,000.
  const request = (await cash.getRequests('received')).data!.find(({ amount }) => amount === 12_000)!
  const handover = (await cash.getCollections(shopId)).data![0]!
  // Reads the backend's book directly and anew on each call, so it works even while the app's own
  // requests are made to fail.
  const held = () => world.get(CashBook).balance(world.get(People).known('9000000003'))
  const saving = new SureSave(app)
  return { ...phone, cash, request, handover, held, saving, shopId }
}

// The manager starts with 18,400. Accepting the request pays out 12,000 and leaves 6,400;
// accepting the hand-over adds 5,000 and makes 23,400. A refusal moves nothing.
test.each([
  ['accepts a request', 'request', undefined, 6400],
  ['refuses a request', 'request', 'None here', 18_400],
  ['accepts a hand-over', 'handover', undefined, 23_400],
  ['refuses a hand-over', 'handover', 'Not seen', 18_400],
] as const)('whoever %s does so once, though the answer is lost', async (_, what, refusal, holds) => {
  const { app, cash, held, saving, order, ...about } = await manager()
  const path = what === 'request' ? REQUESTS : COLLECTIONS
  await order('fail', { path, method: 'POST', cut: true })
  // The look that follows a lost answer has to fail as well. Otherwise it would find the entry
  // decided, and the first result would not be "unknown".
  await order('fail', { path, method: 'GET' })
  const decide = (by = saving) => cashDecision(cash, by, about[what], refusal)
  // The elements are evaluated from left to right, so the balance is read after both decisions and
  // would show a second booking.
  expect([await decide(), await decide(), held()]).toEqual(['unknown', 'saved', holds])
  // Decided again in another form: the server says that it isn't pending any more, and that counts as saved.
  expect([await decide(new SureSave(app)), held()]).toEqual(['saved', holds])
})

test('what was refused elsewhere isn’t told as accepted', async () => {
  const { app, cash, request, handover, saving } = await manager()
  await cash.rejectRequest(request.id, 'No', newEntryId())
  // The look finds the request as "rejected" where "approved" was wanted, so the acceptance counts
  // as refused.
  expect([await cashDecision(cash, saving, request), saving.refusal?.statusCode]).toEqual(['refused', 409])
  await cash.rejectCollection(handover.id, 'No', newEntryId())
  // A refused hand-over is gone from the list and has no line in the ledger. For an acceptance
  // that proves nothing either way, so the result stays open.
  expect(await cashDecision(cash, new SureSave(app), handover)).toBe('unknown')
})

test('whoever refuses a hand-over that was accepted on his other phone is told, and not left in doubt', async () => {
  const { cash, handover, held, saving } = await manager()
  const holds = held()
  await cash.approveCollection(handover.id, newEntryId())
  // The ledger names the hand-over, which shows that the cash has come and the refusal was too
  // late. The balance has grown by the amount just once.
  expect([await cashDecision(cash, saving, handover, 'Not seen'), held()]).toEqual(['refused', holds + handover.amount])
})

test('all that is read of cash is whole; who never held any has no holding, and no failure', async () => {
  const { cash, shopId, world } = await manager()
  const [history, team, users] = await Promise.all([
    cash.getHistory(20, shopId),
    cash.getTeamBalances(shopId),
    cash.getTenantUsers(),
  ])
  // 20 is the limit that was asked for, not the length of the whole history.
  expect([history.data?.length, team.data?.length, users.data?.length]).toEqual([20, 4, 11])
  expect((await cash.getBalance()).data).toBe(18_400)
  expect((await cash.getHolding(shopId)).data).toMatchObject({ currentBalance: 18_400, shopId })
  // A shop whose cash he never held must answer with success and null, so that a view can tell it
  // from a failed call.
  expect(await cash.getHolding(world.get(Shops).all[1]!.id)).toMatchObject({ success: true, data: null })
})

test('a holding is read wherever it lies, and one without a figure is no empty purse', () => {
  const held = (answer: object) => readCashHolding(new JsonFields(answer))?.currentBalance
  expect(held({ holding: { id: 'h', current_balance: 1250.5 } })).toBe(1250.5)
  expect(held({ current_balance: 40, balance: 7 })).toBe(40)
  // A balance of 0 is a real figure, while null or an empty answer means that there is no holding.
  expect([held({ balance: 0 }), held({ holding: null }), held({})]).toEqual([0, undefined, undefined])
  // A holding without a figure, or with one given as text, must throw rather than pass for 0.
  for (const answer of [{ holding: {} }, { balance: '40' }]) expect(() => held(answer)).toThrow()
})
