/*
 * Tries the provider against a backend that runs within the test, where purchases can be changed
 * behind the phone's back. `waiting` gives each test an app of its own with a loaded list of
 * approvals, and the tests then let a colleague decide, cut an answer off or make the lists longer
 * than a page. They check how a decision ends and that paging neither loses purchases nor goes on
 * forever.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { StockPurchaseProvider } from './StockPurchaseProvider.ts'

const PATH = '/api/inventory/purchases'

/**
 * The list is loaded before anything is decided, so a later `byColleague` leaves the phone with a
 * purchase that it still takes for pending. At least one has to wait in the backend's data.
 */
async function waiting() {
  const phone = testApp()
  await signIn(phone, '9000000004')
  const provider = phone.app.get(StockPurchaseProvider)
  const list = provider.pendingApprovals()
  await list.load()
  const purchase = list.pages.value![0]!
  // Goes straight to the backend as another person than the one signed in, so the phone hears
  // nothing of it.
  const byColleague = (end: { status: 'approved' } | { status: 'rejected'; reason: string }) =>
    phone.world.get(Purchases).decide(purchase.id, phone.world.get(People).known('9000000003'), end)
  return { ...phone, provider, list, purchase, byColleague, saving: new SureSave(phone.app) }
}

test('what a colleague has decided alike is done, and otherwise refused', async () => {
  const same = await waiting()
  same.byColleague({ status: 'approved' })
  expect(await same.provider.approvePurchase(same.saving, same.purchase)).toBe('saved')
  // The stock has to count as changed although the approval was the colleague's.
  expect(same.app.get(StockTaazgi).revision).toBe(1)

  const other = await waiting()
  other.byColleague({ status: 'rejected', reason: 'No' })
  expect(await other.provider.approvePurchase(other.saving, other.purchase)).toBe('rejected')
})

test('an approval without an answer is looked up before anybody says that it failed', async () => {
  const { provider, saving, purchase, order, sent, world, list } = await waiting()
  await order('fail', { path: PATH, method: 'POST', cut: true })
  // The lookup after the cut approval begins with the pending list. As that fails too, the status
  // can't be told, and the first try ends as 'unknown'.
  await order('fail', { path: `${PATH}/pending`, status: 404 })
  expect(await provider.approvePurchase(saving, purchase)).toBe('unknown')
  expect(await provider.approvePurchase(saving, purchase)).toBe('saved')
  // The second try is settled by the lookup alone: one approval was sent, and it had reached the
  // backend, where two of three purchases still wait.
  expect(sent.filter((call) => call.startsWith('POST') && call.endsWith('/approve'))).toHaveLength(1)
  expect(world.get(Purchases).all.filter(({ status }) => status === 'pending')).toHaveLength(2)
  list.drop(purchase.id)
  expect([list.total, list.pages.value?.length]).toEqual([2, 2])
})

test('none of those that wait is missed while others are decided', async () => {
  const { world, provider, purchase } = await waiting()
  const purchases = world.get(Purchases)
  const one = purchases.all.find(({ id }) => id === purchase.id)!
  // 3 that wait and 30 copies make 33, more than one page of 20.
  purchases.all = [...purchases.all, ...Array.from({ length: 30 }, (_, at) => ({ ...one, id: `more ${at}` }))]
  const list = provider.pendingApprovals()
  await list.load()
  purchases.decide(purchase.id, world.get(People).known('9000000003'), { status: 'approved' })
  // The 21st has now moved up to the first page. The list therefore reads page 1 again before page
  // 2; going straight on would miss it.
  list.drop(purchase.id)
  while (list.pages.hasMore) await list.pages.loadMore()
  expect([list.pages.value?.length, list.total]).toEqual([32, 32])
})

test('those beyond the first page come into view once it is decided, also when a colleague has decided some', async () => {
  const { world, provider, purchase } = await waiting()
  const purchases = world.get(Purchases)
  const one = purchases.all.find(({ id }) => id === purchase.id)!
  purchases.all = [...purchases.all, ...Array.from({ length: 30 }, (_, at) => ({ ...one, id: `more ${at}` }))]
  const list = provider.pendingApprovals()
  await list.load()
  const decide = (id: string) => purchases.decide(id, world.get(People).known('9000000003'), { status: 'approved' })
  // Four of the 33 are decided unseen, around the end of the first page, so the list's own total
  // of 33 is too high by four.
  for (const { id } of purchases.all.filter(({ status }) => status === 'pending').slice(18, 22)) decide(id)
  // The first turn decides at least 16 of the 29 left, so at most 13 remain for the second; the
  // third finds nothing.
  for (let turn = 0; turn < 3; turn++) {
    for (const { id } of list.pages.value!) {
      if (purchases.all.some((each) => each.id === id && each.status === 'pending')) decide(id)
      list.drop(id)
    }
    // Dropping the last one shown starts a load that `drop` doesn't wait for; its page has to be
    // there before the next turn.
    await settle()
  }
  expect([list.total, list.pages.value, purchases.all.some(({ status }) => status === 'pending')]).toEqual([
    0,
    [],
    false,
  ])
})

test('a status is asked for from its first page on, and its pages end', async () => {
  const { provider } = await waiting()
  const history = provider.purchaseHistory({})
  await history.load()
  while (history.pages.hasMore) await history.pages.loadMore()
  // 45 come as 20, 20 and 5, and the short page ends the list.
  expect([history.pages.value?.length, history.total]).toEqual([45, 45])
  const rejected = provider.purchaseHistory({ status: 'rejected' })
  await rejected.load()
  expect([rejected.pages.value?.length, rejected.pages.hasMore]).toEqual([4, false])
})

test('all purchases are read also where the server gives fewer at once than it was asked for', async () => {
  const { provider, world } = await waiting()
  const purchases = world.get(Purchases)
  const [one] = purchases.all
  purchases.all = Array.from({ length: 130 }, (_, at) => ({ ...one!, id: `${at}` }))
  // Kept before it is replaced, or the new function would call itself.
  const { fetch } = world
  world.fetch = (request, onSent) => {
    const url = new URL(request.url)
    // The provider asks for 100 and gets 50, 50 and 30. It has to go on from the number that
    // arrived: an offset of 100 after the first answer would skip 50.
    if (Number(url.searchParams.get('limit')) > 50) url.searchParams.set('limit', '50')
    return fetch(new Request(url, request), onSent)
  }
  // Distinct ids are counted, so a page read twice can't make up for one that was missed.
  expect(new Set((await provider.allPurchases({}))?.map(({ id }) => id)).size).toBe(130)
})
