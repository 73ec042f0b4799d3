/*
 * Tries CashLists against a backend that runs inside the test, and compares what the lists say
 * with what the backend's own books hold. The cases cover when a list is asked for, answers that
 * get lost on the way, and a change of user. Each test builds its own app through manager(), so no
 * state passes between them.
 */
import { expect, test } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { CashHandovers } from '#backend/cash/CashHandovers.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { CashLists } from './CashLists.ts'

const MANAGER = '9000000003'

async function manager() {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const { app, world, sent } = phone
  const asked = (list: string) => sent.filter((call) => call === `GET /api/finance/cash/${list}`).length
  // Read straight from the backend's book and not through the lists, so the lists can be checked
  // against it.
  const holds = () => world.get(CashBook).balance(world.get(People).known(MANAGER))
  return { ...phone, lists: app.get(CashLists), shopId: world.get(Shops).all[0]!.id, asked, holds }
}

/**
 * show gives back a function and no promise, so there is nothing to await; a short real wait lets
 * the requests finish.
 */
const settled = () => new Promise((done) => setTimeout(done, 20))

test('a list is asked for once for all who show it, and again only while somebody does', async () => {
  const { lists, asked } = await manager()
  expect(lists.requests('sent', 'pending')).toBe(lists.requests('sent', 'pending'))
  expect(lists.history(5)).not.toBe(lists.history(10))
  // Each call returns the function that ends that one showing. Two showings of the same list lead
  // to one request.
  const [first, second] = [lists.show(lists.team()), lists.show(lists.team())]
  await settled()
  expect([asked('team-balances'), lists.team().value?.length]).toEqual([1, expect.any(Number)])
  // One showing is left, so the refresh asks a second time. After second() nobody shows the list
  // and the next refresh leaves the count at 2. The history was never shown and stays at 0.
  first()
  await lists.refreshAll()
  second()
  await lists.refreshAll()
  expect([asked('team-balances'), asked('history')]).toEqual([2, 0])
  lists.show(lists.team())
  await settled()
  expect(asked('team-balances')).toBe(3)
})

test('what is accepted moves cash once though its answer got lost, and the lists know', async () => {
  const { lists, shopId, holds, order } = await manager()
  lists.show(lists.collections(shopId))
  lists.show(lists.balance())
  await settled()
  // Has to be read before the answer is given, as the sum below is counted from it.
  const before = holds()
  const [handed] = lists.collections(shopId).value!
  // The backend still books the request; what fails is the way back. So give() has to find out by
  // itself that it was saved, and the cash may move once, not twice.
  await order('fail', { path: '/api/finance/cash/collections', method: 'POST', cut: true })
  expect(await lists.answerTo(handed!).give()).toBe('approved')
  await settled()
  expect(holds()).toBe(before + handed!.amount)
  expect([lists.collections(shopId).value, lists.balance().value]).toEqual([[], holds()])
})

test('nobody is asked about what he has handed over himself', async () => {
  const phone = await manager()
  const [handed] = phone.world.get(CashHandovers).all
  await signIn(phone, handed!.from.phone)
  const list = phone.lists.collections(handed!.shopId)
  // Loaded directly, since no screen shows it here.
  await list.load()
  expect(list.value?.map(({ id }) => id)).not.toContain(handed!.id)
})

test('what may have been approved isn’t rejected instead', async () => {
  const { lists, order, world } = await manager()
  lists.show(lists.pendingSubmissions())
  await settled()
  const answer = lists.answerTo(lists.pendingSubmissions().value![0]!)
  const path = '/api/finance/cash/submissions'
  // Both ways of knowing are closed: the answer to the POST is lost and the reading that could
  // settle it fails. That leaves the state 'unknown'.
  await order('fail', { path, method: 'POST', cut: true })
  await order('fail', { path, method: 'GET', status: 400 })
  expect(await answer.give()).toBeUndefined()
  expect(answer.saving.state).toBe('unknown')
  // The reason isn't taken over while the saving is locked, so this sends the approval again and
  // the result is 'approved'. The single entry in the book shows that the repeat booked nothing
  // more.
  expect(await answer.give('Wrong slip')).toBe('approved')
  const about = world.get(CashBook).entries.filter(({ type }) => type === 'submission')
  expect(about.filter(({ person }) => person.phone === '9000000006')).toHaveLength(1)
})

test('the next person finds nothing of the last one', async () => {
  const phone = await manager()
  const { lists, app } = phone
  // A function, so that it asks CashLists again after the change of user. `seen` keeps the lists
  // of the first user, and both sets have to be empty in the end.
  const mine = () => [lists.balance(), lists.history(20), lists.requests('received'), lists.pendingSubmissions()]
  for (const list of mine()) lists.show(list)
  await settled()
  expect(mine().every(({ value }) => value !== undefined)).toBe(true)
  const seen = mine()
  await app.session.clearSession()
  await signIn(phone, '9000000006')
  expect([...seen, ...mine()].every(({ value }) => value === undefined)).toBe(true)
})
