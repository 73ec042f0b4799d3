/*
 * The tests hold back the promises that a load, a paged list or an action waits for, and settle
 * them in an order of their own. Mostly an ask function made by calls() is handed over, the work
 * is begun without awaiting it, one promise is settled, and only then is the work awaited and the
 * state read. So answers can overtake each other, fail, or arrive after the session has ended. The
 * app behind it runs on a test clock.
 */
import { autorun } from 'mobx'
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { Action, Refusal } from './Action.ts'
import { Load } from './Load.ts'
import { type LoadedPage, nextPage, PagedLoad } from './PagedLoad.ts'

function phone() {
  // The clock stands at nine until a test moves it, so the times expected of readAt can be written
  // down exactly.
  const clock = testClock(new Date(2026, 0, 15, 9))
  return { clock, app: new App(testPlatform({ clock })) }
}

/** Calls whose ends a test decides. */
function calls<T>() {
  // Promises lie here in the order of asking, and settled ones stay. So open[n] is call n of the
  // whole test, counted from 0, and open.at(-1) is the newest.
  const open: PromiseWithResolvers<T>[] = []
  const ask = vi.fn((..._asked: unknown[]) => {
    const call = Promise.withResolvers<T>()
    open.push(call)
    return call.promise
  })
  return { ask, open }
}

test('a load that fails takes nothing away, and the newest one wins', async () => {
  const { app, clock } = phone()
  const { ask, open } = calls<string | undefined>()
  const load = new Load(app, ask)
  const seen = () => [load.value, load.isLoading, load.hasFailed]
  expect(seen()).toEqual([undefined, false, false])

  const older = load.load()
  const newer = load.load()
  // The newer call is answered first. The older answer then arrives last and must not replace
  // "new".
  open[1]!.resolve('new')
  await newer
  open[0]!.resolve('old')
  await older
  expect([...seen(), load.readAt]).toEqual(['new', false, false, new Date(2026, 0, 15, 9)])

  // A minute passes, so a failure that touched readAt would show 9:01 instead of 9:00.
  await clock.move(60_000)
  // An answer of undefined counts as a failure just as a rejection does. The functions look into
  // the list only when called, after load() has put open[2] or open[3] there.
  for (const end of [() => open[2]!.resolve(undefined), () => open[3]!.reject(new Error('no line'))]) {
    const failing = load.load()
    expect([load.value, load.isLoading]).toEqual(['new', true])
    end()
    await failing
    expect([...seen(), load.readAt]).toEqual(['new', false, true, new Date(2026, 0, 15, 9)])
  }

  const overtaken = load.load()
  // A value that is handed in while a load is under way ends that load: its answer is dropped, and
  // readAt is the moment of take, 9:01.
  load.take('known')
  open[4]!.resolve('before it')
  await overtaken
  expect([...seen(), load.readAt]).toEqual(['known', false, false, new Date(2026, 0, 15, 9, 1)])

  const left = load.load()
  load.stop()
  open[5]!.resolve('for nobody')
  await left
  expect(seen()).toEqual(['known', false, false])

  const renewal = load.load()
  // Unlike take, change leaves the load running: isLoading stays true, and the answer still
  // replaces the changed value.
  load.change((value) => `${value} and read`)
  expect(seen()).toEqual(['known and read', true, false])
  open.at(-1)!.resolve('newest')
  await renewal
  expect(load.value).toBe('newest')
})

test('an answer of the server is read as it is: only a good one has a value, and a refusal says why', async () => {
  const { ask, open } = calls<ApiResponse<string>>()
  const load = new Load(phone().app, ask)
  const seen = async (answer: ConstructorParameters<typeof ApiResponse<string>>[0]) => {
    const loading = load.load()
    open.at(-1)!.resolve(new ApiResponse(answer))
    await loading
    return [load.value, load.hasFailed, load.failure?.said]
  }
  // The refusal carries data on purpose: the value must stay undefined all the same.
  expect(await seen({ success: false, said: 'Closed', data: 'the other one' })).toEqual([undefined, true, 'Closed'])
  expect(await seen({ success: true, data: 'all' })).toEqual(['all', false, undefined])
  expect(await seen({ success: false, said: 'Gone' })).toEqual(['all', true, 'Gone'])
})

test('whoever signs in next sees nothing of it, at once', async () => {
  const { app } = phone()
  const { ask, open } = calls<string>()
  const load = new Load(app, ask)
  load.take('Asha’s')
  const shown: unknown[] = []
  // Each run of the autorun adds a new pair, so the list also shows states in between. A value set
  // apart from isLoading would appear as a pair of its own.
  const stop = autorun(() => shown.push([load.value, load.isLoading]))
  const underWay = load.load()
  await app.session.clearSession()
  // This answer belongs to the session that has ended. It adds no pair to the list below.
  open[0]!.resolve('Asha’s too')
  await underWay
  const next = load.load()
  open[1]!.resolve('Ravi’s')
  await next
  expect(shown).toEqual([
    ['Asha’s', false],
    ['Asha’s', true],
    [undefined, false],
    [undefined, true],
    ['Ravi’s', false],
  ])
  stop()
})

test('a list grows page by page, with each record once, and begins anew without a gap', async () => {
  const { app } = phone()
  type Row = { id: string; amount?: number }
  const { ask, open } = calls<LoadedPage<Row> | ApiResponse | undefined>()
  const list = new PagedLoad<Row>(
    app,
    (place) => ask(place),
    ({ id }) => id,
  )
  // Settles the newest call and tells what the list then shows, as id and amount in one word, such
  // as "b7". Without items the answer is undefined, which is a failure.
  const ends = async (load: Promise<void>, items?: Row[], next?: number) => {
    open.at(-1)!.resolve(items && { items, next })
    await load
    return list.value?.map(({ id, amount }) => id + (amount ?? ''))
  }
  // Without a first page there is no place to go on from, so nothing is asked.
  await list.loadMore()
  expect(ask).not.toHaveBeenCalled()
  const refused = list.load()
  open.at(-1)!.resolve(new ApiResponse({ success: false, reason: 'denied' }))
  await refused
  expect([list.hasFailed, list.failure?.reason]).toEqual([true, 'denied'])
  // Forgets the refused call, so that the calls checked below begin with the first page. The
  // promises in open stay.
  ask.mockClear()
  expect(await ends(list.load(), [{ id: 'c' }, { id: 'b' }], 2)).toEqual(['c', 'b'])

  const failing = list.loadMore()
  // The second call comes while the first is under way and asks nothing: only undefined, for the
  // first page, and 2 have been asked for.
  void list.loadMore()
  expect([ask.mock.calls, list.isLoading, list.isLoadingMore]).toEqual([[[undefined], [2]], false, true])
  expect([await ends(failing), list.hasFailed, list.hasMoreFailed]).toEqual([['c', 'b'], false, true])
  // Meanwhile somebody has added a record, and "b" has moved to the second page.
  const more = list.loadMore()
  // The failure has not moved the place on, so the same page is asked for again.
  expect(ask).toHaveBeenLastCalledWith(2)
  const nameless = [{ id: '' }, { id: '' }]
  // "b" keeps its place and takes the newer amount. Both rows with an empty id stay, as an empty
  // id does not make them one record.
  expect(await ends(more, [{ id: 'b', amount: 7 }, ...nameless], 3)).toEqual(['c', 'b7', '', ''])
  expect([list.hasMore, list.hasMoreFailed]).toEqual([true, false])

  const late = list.loadMore()
  const renewal = list.load()
  // at(-2) is the page asked for before the renewal. Its "a" must not join: the four rows stay
  // until the new first page replaces them all.
  open.at(-2)!.resolve({ items: [{ id: 'a' }], next: undefined })
  await late
  expect([list.value?.length, list.isLoading, list.isLoadingMore]).toEqual([4, true, false])
  expect(await ends(renewal, [{ id: 'd' }])).toEqual(['d'])
  expect(list.hasMore).toBe(false)
})

// Without a pageCount a full page of 20 promises another, and one of 5 is the last. A known
// pageCount decides instead: 5 rows on page 2 of 3 still lead to 3, and 20 on page 3 of 3 lead
// nowhere. An empty page ends the list whatever the count says.
test.each([
  [{ page: 1, count: 20, pageCount: undefined }, 2],
  [{ page: 2, count: 5, pageCount: undefined }, undefined],
  [{ page: 2, count: 5, pageCount: 3 }, 3],
  [{ page: 3, count: 20, pageCount: 3 }, undefined],
  [{ page: 2, count: 0, pageCount: 5 }, undefined],
])('after %j comes page %s', (page, next) => {
  expect(nextPage({ size: 20, ...page })).toBe(next)
})

test('an action runs once for two taps, and says why it wasn’t done', async () => {
  const action = new Action(phone().app)
  const { ask, open } = calls<number | Refusal>()
  const both = [action.run(ask), action.run(ask)]
  expect([ask.mock.calls.length, action.busy]).toEqual([1, true])
  open[0]!.resolve(new Refusal('The name is in use'))
  // The first tap gives undefined because it was refused, the second because it never ran.
  expect([await Promise.all(both), action.busy, action.error]).toEqual([
    [undefined, undefined],
    false,
    'The name is in use',
  ])

  const again = action.run(ask)
  expect(action.error).toBe('')
  open[1]!.resolve(7)
  expect(await again).toBe(7)
  // An error, unlike a Refusal, reaches the caller. Even then busy has to fall, or the action
  // could not run again.
  await expect(action.run(async () => Promise.reject(new Error('a fault of ours')))).rejects.toThrow()
  expect(action.busy).toBe(false)
})

test('an action ends with its session', async () => {
  const { app } = phone()
  const action = new Action(app)
  const { ask, open } = calls<number | Refusal>()
  const underWay = action.run(ask)
  await app.session.clearSession()
  open[0]!.resolve(new Refusal('not for you'))
  expect([await underWay, action.error]).toEqual([undefined, ''])
  // The action stays ended: a later run gives undefined without asking, so the count remains 1.
  expect([await action.run(ask), ask.mock.calls.length]).toEqual([undefined, 1])
})
