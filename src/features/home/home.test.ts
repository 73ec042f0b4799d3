/*
 * Drives the home's state the way a user, colleagues and the phone would, and checks what ends up
 * in its rows, counts and chats. A test signs in through `home()`, starts a shell with `open()`,
 * then acts on the shell, on the backend's `world`, or on the server's answers through `order`.
 * Changes made in `world` reach the app only when something makes it ask again: a raised signal, a
 * look by the clock, a return to the front or to the chats. Waiting runs on the test clock, so
 * `clock.move` comes before a `vi.waitFor` that depends on a delay. Tables at the end and in
 * between check the plain functions for roles, people and dates.
 */
import { expect, test, vi } from 'vitest'
import { CashHandovers } from '#backend/cash/CashHandovers.ts'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { directory, openDm } from '#data/chat/chat/groupCalls.ts'
import { setMuted } from '#data/chat/chat/groupEdits.ts'
import { PushChatActivity } from '#data/chat/chat/PushChatActivity.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { followRole } from '#data/people/account/followRole.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testPush } from '#platform/push/testPush.ts'
import { activityLabel } from './activityLabel.ts'
import { isPersonFound } from './findPeople.ts'
import { HomeState } from './HomeState.ts'
import type { InboxState } from './InboxState.ts'
import { ShellState } from './ShellState.ts'
import { ACCOUNTS, INBOX, STOCK, TODAY, workspaceTabsForRole } from './workspaces.ts'

/**
 * These numbers sign people in and also name them as sender or receiver in `order`. Messages from
 * MANAGER appear under the name Vikram Rao.
 */
const [OWNER, MANAGER, EXECUTIVE, SALESMAN] = ['9000000001', '9000000003', '9000000005', '9000000006'] as const

/**
 * The fakes are made first and handed to the app, so a test can later change the very lifecycle,
 * push permission or network that the app listens to. The language is set before sign-in because
 * the expected texts are English.
 */
async function home(phone: string) {
  const lifecycle = testLifecycle()
  const push = testPush()
  const connectivity = testConnectivity()
  const tools = testApp({ lifecycle, push, connectivity })
  tools.platform.preferences.setString('language', 'en')
  tools.app.get(AuthProvider)
  await signIn(tools, phone)
  await tools.app.get(FCMService).start()
  // Each call starts another shell over the same app, as a new look at the home would. The spread
  // takes only the shell's own properties, so what tests unpack, such as `reload`, has to be one
  // of those and not a method on the prototype.
  const open = () => {
    const shell = new ShellState(tools.app)
    const close = shell.start()
    return { ...shell, close }
  }
  // Counts exact matches only: a call to a longer path, such as one ending in `/info`, doesn't add
  // to the count of the list.
  const asked = (path: string) => tools.sent.filter((call) => call === `GET ${path}`).length
  // `open` means a shell here, so the tools' own `open`, which makes another app, goes by the name
  // `restart`.
  return { ...tools, lifecycle, push, connectivity, open, restart: tools.open, asked }
}

const titles = (rows: readonly { title: string }[]) => rows.map(({ title }) => title)

test('an owner finds a row for each shop and the last words of every group, asked for in the right order', async () => {
  const { open, sent, app } = await home(OWNER)
  // Forgets the calls of the sign-in, so that `sent[0]` below is the first call the shell itself
  // makes.
  sent.length = 0
  const { inbox, home: state } = open()
  await vi.waitFor(() => expect(inbox.shopRows).toHaveLength(7))
  expect(sent[0]).toBe('GET /api/chat/groups')
  // A shop without a group still has its row, with a fixed text in place of last words.
  expect(inbox.shopRows.at(-1)).toMatchObject({
    title: 'Balaji Wines Ring Road',
    preview: 'No group yet',
    group: undefined,
  })
  // The list of groups says nothing of this one.
  const bank = () => inbox.groupRows.find(({ title }) => title === 'Balaji Wines Main Road · Bank deposit')
  // The row comes before its preview, so it is looked up anew at each try. The next check makes
  // sure that the preview didn't cost a call for each group.
  await vi.waitFor(() => expect(bank()?.preview).toBe('Vikram Rao: HDFC mein 45,000 jama'))
  expect(sent.some((call) => call.endsWith('/info'))).toBe(false)
  const cash = () => inbox.groupRows.find(({ title }) => title === 'Balaji Wines Main Road · Cash')
  await vi.waitFor(() => expect(cash()?.preview).toMatch(/^Night cash count .*26,?500/))

  for (const [search, found] of [
    ['LAKE view', ['Balaji Wines Lake View', 'Balaji Wines Lake View · Discussion', 'Balaji Wines Lake View · Cash']],
    ['gate pass', ['Balaji Wines Lake View']],
    ['friday', ['All shops · Orders']],
    ['nobody', []],
  ] as const) {
    // The blanks around the text and the mixed case must not matter. "gate pass" stands in no
    // title that it finds, so more than titles is searched.
    state.type(` ${search} `)
    expect(titles([...inbox.shopRows, ...inbox.groupRows]), search).toEqual(found)
  }
  state.type('shop accounts')
  expect(inbox.shopRows).toHaveLength(7)

  state.showAll()
  // With one shop in view, groups of other shops go, while direct chats and groups that belong to
  // no single shop, such as the licence papers, stay.
  state.scopeTo(app.get(ShopSelectionProvider).shops[3]!.id)
  expect(titles(inbox.shopRows)).toEqual(['Balaji Wines Lake View'])
  expect(titles(inbox.groupRows)).toEqual([
    'Licence papers',
    'Vikram Rao',
    'Balaji Wines Lake View · Discussion',
    'Balaji Wines Lake View · Cash',
  ])
})

test('a start without a network shows last time’s rows with their last words', async () => {
  const { open, clock, restart, connectivity } = await home(OWNER)
  // Reduces rows to plain values, so that two apps can be compared without comparing their
  // objects.
  const rows = (inbox: InboxState) =>
    [...inbox.shopRows, ...inbox.groupRows].map(({ title, preview, group }) => [title, preview, group?.id])
  const { inbox } = open()
  // The default is read again at each call, so `bank()` follows the live list, while
  // `bank(again.groupRows)` looks into the restarted one.
  const bank = (rows = inbox.groupRows) => rows.find(({ title }) => title.endsWith('· Bank deposit'))
  await vi.waitFor(() => expect(bank()?.preview).toContain('45,000'))
  await clock.move(1000)
  connectivity.become('none')
  const app = restart()
  await app.get(AuthProvider).restoreSession()
  // This shell is never started: what it shows has to come from what the first app left on the
  // phone.
  const again = new ShellState(app).inbox
  await again.loadServerTexts()
  expect(rows(again)).toEqual(rows(inbox))
  // Makes sure that the comparison above was not between two lists that both lack this row.
  expect(bank(again.groupRows)).toBeDefined()
})

test('who had no shop last time sees his chats at once, without waiting for the shops', async () => {
  const { app, restart } = await home(SALESMAN)
  expect(new ShellState(app).home.shopsAreComing).toBe(true)
  const shops = app.get(ShopSelectionProvider)
  await shops.loadShops()
  // Loaded and then emptied is not the same as never loaded: the first lets the chats show at once
  // after a restart, the second makes the home wait.
  for (const { id } of shops.shops) shops.removeShop(id)
  const again = restart()
  await again.get(AuthProvider).restoreSession()
  expect(new ShellState(again).home.shopsAreComing).toBe(false)
})

test('a group that speaks stands above the others, before the server is asked again', async () => {
  const { open, app } = await home(OWNER)
  const { inbox } = open()
  await vi.waitFor(() => expect(inbox.groupRows.length).toBeGreaterThan(5))
  const [first, last] = [inbox.groupRows[0]!, inbox.groupRows.at(-1)!]
  const message = {
    group_id: last.group!.id,
    id: 'm',
    seq: last.group!.lastSeq + 1,
    created_at: '2099-01-01T00:00:00Z',
  }
  // A sequence number one above the last and a date far ahead make this the newest message. It
  // goes straight into the store, and the check below doesn't wait, so the order has to follow at
  // once without a call.
  app.get(ChatFirstStore).noteNewest(last.group!.id, readChatMessage(new JsonFields(message)))
  expect(titles(inbox.groupRows).slice(0, 2)).toEqual([last.title, first.title])
})

test('a salesman sees his shop’s sales and his direct chats', async () => {
  const { open } = await home(SALESMAN)
  const { inbox } = open()
  await vi.waitFor(() => expect(titles(inbox.shopRows)).toEqual(['Balaji Wines Main Road']))
  expect(titles(inbox.groupRows)).toEqual(['Vikram Rao'])
})

test('what waits is counted: sales by shop, and cash asked for that has not run out', async () => {
  const { open, app, world } = await home(MANAGER)
  const { home: state } = open()
  await vi.waitFor(() => expect([state.pendingSalesCount, state.cashRequests]).toEqual([3, 1]))
  // By shop the three sales are two and one, which the next step relies on.
  expect([...state.pendingSales.values()]).toEqual([2, 1])
  // Of the shop in view, and where nothing waits there, of all.
  const counts = state.shops.slice(0, 3).map(({ id }) => {
    // The first shop gives 2 and the second 1. The third has nothing waiting, so the count falls
    // back to all shops: 3.
    state.scopeTo(id)
    return state.pendingSalesCount
  })
  expect(counts).toEqual([2, 1, 3])
  state.scopeTo(undefined)

  // Answered in another workspace.
  state.show(ACCOUNTS)
  // Changed behind the app's back. The sales get a signal while another workspace is shown, the
  // cash requests get none, and both must be right after the return: 3 - 1 = 2 sales and no
  // request.
  world.get(DailySales).all.find(({ status }) => status === 'pending')!.status = 'approved'
  app.get(SalesTaazgi).raise()
  for (const request of world.get(CashRequests).all) request.status = 'approved'
  state.show(INBOX)
  await vi.waitFor(() => expect([state.pendingSalesCount, state.cashRequests]).toEqual([2, 0]))
})

test('cash that waits for his yes is counted by shop: what was handed to him, and deposits', async () => {
  const { open, app, world, restart } = await home(MANAGER)
  const { home: state } = open()
  const [first] = world.get(Shops).all
  // Puts "is it the first shop" in place of the id, so the expected values need no ids.
  const counts = () => [...state.cashToDecide].map(([id, count]) => [id === first!.id, count])
  const elsewhere = [false, { handovers: 0, deposits: 1 }]
  await vi.waitFor(() => expect(counts()).toEqual([[true, { handovers: 1, deposits: 3 }], elsewhere]))
  // Read without waiting, so a restarted app has to begin with the remembered counts, before any
  // server answer.
  const later = new HomeState(restart())
  expect([...later.cashToDecide]).toEqual([...state.cashToDecide])

  // Saying yes to the handovers takes the first shop from 1 to 0 and leaves its 3 deposits alone.
  for (const { to, id } of world.get(CashHandovers).waiting()) world.get(CashHandovers).decide(to, id, true)
  app.get(CashNews).raise()
  await vi.waitFor(() => expect(counts()).toEqual([[true, { handovers: 0, deposits: 3 }], elsewhere]))
})

test('what colleagues send and ask for meanwhile is counted while he looks at his chats, with pushes and without', async () => {
  const { open, app, world, clock, push, order, asked } = await home(MANAGER)
  const { inbox, home: state } = open()
  await vi.waitFor(() => expect([inbox.isWhole, state.pendingSalesCount, state.cashRequests]).toEqual([true, 3, 1]))
  // Each call adds one sale and one request, so the counts go from 3 and 1 to 4 and 2, then to 5
  // and 3.
  const send = async () => {
    await order('sheet', { shop_id: world.get(Shops).all[0]!.id, amount: 900 })
    await order('cash-request', { from: SALESMAN, to: MANAGER, amount: 250 })
  }
  await send()
  app.get(PushChatActivity).raise()
  app.get(CashNews).raise()
  await clock.move(250)
  await vi.waitFor(() => expect([state.pendingSalesCount, state.cashRequests]).toEqual([4, 2]))
  // From here on no signal is raised. Without pushes the app has to look by itself, which the step
  // of a little over 30 seconds gives it time for.
  push.allowed = 'denied'
  await send()
  await clock.move(30_250)
  await vi.waitFor(() => expect([state.pendingSalesCount, state.cashRequests]).toEqual([5, 3]))

  // Mere words bring no sale.
  const shop = inbox.entries[0]!
  const sales = '/api/sales/daily-sales'
  const before = asked(sales)
  await order('message', { group_id: shop.group!.id, from: SALESMAN, body: 'Only words' })
  await clock.move(30_250)
  await vi.waitFor(() => expect(inbox.shopRows[0]!.preview).toContain('Only words'))
  // The list of chats was read again, as the new preview shows, but a plain message must not cost
  // another count of sales.
  expect(asked(sales)).toBe(before)
})

test('who returns the next morning to another workspace finds the chats with what waits now', async () => {
  const { open, world, clock } = await home(MANAGER)
  const { home: state } = open()
  await vi.waitFor(() => expect([state.pendingSalesCount, state.cashRequests]).toEqual([3, 1]))
  state.show(ACCOUNTS)
  // Ten hours pass in another workspace, and the new sale comes without a signal. Only the return
  // to the chats can bring the count to 4.
  await clock.move(10 * 3_600_000)
  world.get(DailySales).add({ shopId: world.get(Shops).all[0]!.id, day: '2026-01-14', amount: 100 })
  state.show(INBOX)
  await vi.waitFor(() => expect(state.pendingSalesCount).toBe(4))
})

test('what could not be counted is counted when he is back at his chats', async () => {
  const { open, order } = await home(MANAGER)
  await order('fail', { path: '/api/sales/daily-sales', status: 503 })
  const { inbox, home: state } = open()
  await vi.waitFor(() => expect(inbox.isWhole).toBe(true))
  // A count that failed shows as 0. The order to fail is used up by then, so the count after the
  // return gets its answer.
  expect(state.pendingSalesCount).toBe(0)
  state.show(ACCOUNTS)
  state.show(INBOX)
  await vi.waitFor(() => expect(state.pendingSalesCount).toBe(3))
})

test('who is made manager is told what waits for him, and who no longer is leaves the workspace he has lost', async () => {
  const { open, app } = await home(SALESMAN)
  const { inbox, home: state, close } = open()
  await vi.waitFor(() => expect(inbox.isWhole).toBe(true))
  expect([state.pendingSalesCount, state.cashToDecide.size]).toEqual([0, 0])
  followRole(app, 'manager')
  await vi.waitFor(() => expect(state.pendingSalesCount).toBeGreaterThan(0))
  await vi.waitFor(() => expect(state.cashToDecide.size).toBeGreaterThan(0))
  state.show(TODAY)
  followRole(app, 'salesman')
  // Checked without waiting: the lost workspace and the cash counts must go with the role itself,
  // not with a later answer.
  expect([state.workspace, state.cashToDecide.size]).toEqual([INBOX, 0])
  close()
})

test('every sale that waits is counted, also beyond the first page of them', async () => {
  const { open, world } = await home(MANAGER)
  const sales = world.get(DailySales)
  // The gaps skip to the seventh shop. Its sale has the earliest date of those added here, so it
  // is the one to be lost if counting stops early.
  const [main, , , , , , ring] = world.get(Shops).all
  for (let at = 0; at < 60; at++) sales.add({ shopId: main!.id, day: '2026-01-05', amount: 100 })
  sales.add({ shopId: ring!.id, day: '2025-12-01', amount: 100 })
  const { home: state } = open()
  // 3 that were there, 60 of the first shop and 1 of the seventh make 64.
  await vi.waitFor(() => expect(state.pendingSalesCount).toBe(64))
  expect(state.pendingSales.get(ring!.id)).toBe(1)
})

test('on a wide screen the open chat opens anew only to show a sheet', async () => {
  const { open } = await home(MANAGER)
  const { home: state, inbox } = open()
  await vi.waitFor(() => expect(state.pendingSalesCount).toBe(3))
  const { group, shopId } = inbox.shopRows[0]!
  const opened = { group: group!, hisaabWala: true }
  const atSheet = { ...opened, initialRecord: state.newestPendingSale(shopId!) }
  expect(atSheet.initialRecord?.status).toBe('pending')
  // `select` tells whether the chat is to open anew. The first choice does, the same again
  // doesn't, a choice with a record does both times, and going back to the plain chat doesn't. It
  // is passed bare to `map`, so it must work without its object.
  expect([opened, opened, atSheet, atSheet, opened].map(state.select)).toEqual([true, false, true, true, false])
  // Counts only the choices that open anew: the three that gave true.
  expect(state.selections).toBe(3)
})

test('a burst of pushes costs at most two lists, and none while nobody looks', async () => {
  const { open, asked, app, clock, lifecycle, order } = await home(OWNER)
  const { inbox, close } = open()
  const lists = () => asked('/api/chat/groups')
  await vi.waitFor(() => expect(inbox.groupsKnown).toBe(true))
  const push = app.get(PushChatActivity)
  // The start cost one list. Ten pushes within the 250 ms are gathered into one more, which makes
  // 2.
  for (let pushes = 0; pushes < 10; pushes++) push.raise()
  await clock.move(250)
  await vi.waitFor(() => expect(lists()).toBe(2))
  await order('delay', { path: '/api/chat/groups', ms: 1000 })
  push.raise()
  await clock.move(250)
  // These come while the delayed third list is on its way. They must neither start ten more nor be
  // dropped: one fourth list follows.
  for (let pushes = 0; pushes < 10; pushes++) push.raise()
  await clock.move(2000)
  await vi.waitFor(() => expect(lists()).toBe(4))

  // While hidden, a push leads to no list. Coming to the front makes up for it with a single one,
  // the fifth, and that one brings the message.
  lifecycle.become('hidden')
  push.raise()
  await order('message', { group_id: inbox.shopRows[4]!.group!.id, from: MANAGER, body: 'While you were away' })
  await clock.move(5000)
  expect(lists()).toBe(4)
  lifecycle.become('front')
  await clock.move(250)
  await vi.waitFor(() => expect(inbox.shopRows[4]).toMatchObject({ preview: 'Vikram Rao: While you were away' }))
  expect([lists(), inbox.shopRows[4]!.group!.unread]).toEqual([5, 1])
  // A closed shell must no longer listen, or each home left behind would go on asking.
  close()
  push.raise()
  await clock.move(5000)
  expect(lists()).toBe(5)
})

test('the list looks for news by itself while it gets no pushes, or not those of a muted group', async () => {
  const { app, open, asked, clock, push, order } = await home(OWNER)
  const { inbox } = open()
  await vi.waitFor(() => expect(inbox.groupsKnown).toBe(true))
  // Muting takes only the first group, as one is enough to make the list look by itself; unmuting
  // takes all that are muted. The forced refresh lets the store know before calls are counted.
  const mute = async (muted: boolean) => {
    for (const group of inbox.store.visible.filter((one) => one.muted !== muted).slice(0, muted ? 1 : undefined))
      await setMuted(app.get(ChatApi), group.id, muted)
    await inbox.refresh({ force: true })
  }
  // Gives how many lists were asked for in a little over 30 seconds: 0 while pushes tell
  // everything, 1 when a group is muted or pushes are denied.
  const looks = async () => {
    const before = asked('/api/chat/groups')
    await clock.move(30_250)
    return asked('/api/chat/groups') - before
  }
  await mute(false)
  expect(await looks()).toBe(0)
  await mute(true)
  await order('message', { group_id: inbox.shopRows[4]!.group!.id, from: MANAGER, body: 'Is anybody there?' })
  expect(await looks()).toBe(1)
  await vi.waitFor(() => expect(inbox.shopRows[4]).toMatchObject({ preview: 'Vikram Rao: Is anybody there?' }))
  await mute(false)
  push.allowed = 'denied'
  expect(await looks()).toBe(1)
})

test('a chat that was made a moment ago opens, too, but not over another one that was opened meanwhile', async () => {
  const { app, open, order } = await home(OWNER)
  const { inbox, actions } = open()
  await vi.waitFor(() => expect(inbox.groupsKnown).toBe(true))
  // Stands in for the real opening, so the test sees what would open without a page being built.
  const opened = vi.spyOn(actions, 'openGroup').mockResolvedValue()
  const { value: people = [] } = await directory(app.get(ChatApi))
  // Opens a direct chat with one person after another until the home doesn't know the result,
  // since a chat already in the list would not test the way through the server.
  const made = async () => {
    for (const { id } of people) {
      const { value } = await openDm(app.get(ChatApi), id)
      if (value && !actions.find(value)) return value
    }
    throw new Error('He writes with everybody already')
  }
  // The second argument says whether the chat may still open. Here it says no, as when another was
  // opened meanwhile.
  await actions.openKnown(await made(), () => false)
  expect(opened).not.toHaveBeenCalled()
  const id = await made()
  // With the list failing twice, the first try ends in a message to the user. The second try finds
  // the chat, and it is the first that ever opens.
  await order('fail', { path: '/api/chat/groups', method: 'GET', times: 2 })
  await actions.openKnown(id)
  expect(snacks.shown?.text).toContain('No internet')
  await actions.openKnown(id)
  expect(opened.mock.calls[0]![0].group.id).toBe(id)
})

test('stock shows one shop, the inbox forgets its choice with the next start', async () => {
  const { open, app } = await home(OWNER)
  const first = open()
  await vi.waitFor(() => expect(first.home.shops).toHaveLength(7))
  const lake = first.home.shops[3]!
  first.home.show(STOCK)
  // Stock needs one shop, so with none chosen it takes the first.
  expect([first.home.isSingleShop, first.home.singleShop]).toEqual([true, first.home.shops[0]])
  first.home.scopeTo(lake.id)
  first.close()
  const next = open()
  // Two memories are kept apart: the choice for the inbox ends with the shell, while the shop for
  // the single-shop workspaces stays.
  expect([next.home.scopeShop, next.home.singleShop]).toEqual([undefined, lake])
  next.home.show(ACCOUNTS)
  expect(next.home.isSingleShop).toBe(false)
  // An id that belongs to no shop shows all shops and must not overwrite the remembered one.
  next.home.scopeTo('gone')
  expect([next.home.scopeShop, app.get(ShopSelectionProvider).selectedShop]).toEqual([undefined, lake])
})

test('after another sign-in nothing of the first user is left, however late his answers come', async () => {
  const { open, app, world, order, clock } = await home(OWNER)
  const first = open()
  await vi.waitFor(() => expect(first.home.pendingSalesCount).toBe(3))
  for (const path of ['/api/chat/groups', '/api/sales']) await order('delay', { path, ms: 5000 })
  // Not awaited, so the first user's answers are still on their way when the next one signs in.
  const late = first.reload()
  first.close()
  await clock.move(10)
  await signIn({ app, world }, EXECUTIVE)
  const next = open()
  expect([next.inbox.shopRows, next.inbox.groupRows, next.home.workspaces]).toEqual([[], [], [0]])
  await clock.move(20_000)
  // Waits until the late answers have really come; before that, the checks below would prove
  // nothing.
  await late
  await vi.waitFor(() => expect(next.inbox.shopRows).toHaveLength(2))
  expect([next.home.userName, next.home.pendingSalesCount]).toEqual(['Arjun Mehta', 0])
  expect(app.get(ChatFirstStore).visible.every(({ name }) => name !== 'All shops · Orders')).toBe(true)
})

// Case and blanks around a role don't count. An unknown or empty role is left with the first
// workspace only.
test.each([
  ['owner', [0, 1, 2, 3]],
  [' Assistant_Manager ', [0, 1, 2, 3]],
  ['salesman', [0, 2, 3]],
  ['executive', [0]],
  ['', [0]],
])('the role "%s" has the workspaces %j', (role, workspaces) => {
  expect(workspaceTabsForRole(role)).toEqual(workspaces)
})

// An empty search finds everybody, and two digits are too few. "+91 98765 43210" gives
// 919876543210, which is no part of 09876543210, so the search by parts fails; the others compare
// the last ten digits, and those match. A letter rules out a search by number.
test.each([
  // typed, found by who runs the shop, found by everybody else
  ['', true, true],
  ['lake', true, true],
  ['98765', true, false],
  ['98', false, false],
  ['+91 98765 43210', false, true],
  ['9876543210', true, true],
  ['98765x', false, false],
])('"%s" finds a colleague', (typed, byManager, byOthers) => {
  const person = { id: '1', name: 'Asha', role: 'salesman', phone: '098765 43210', shops: 'Lake View' }
  expect([isPersonFound(person, typed, true), isPersonFound(person, typed, false)]).toEqual([byManager, byOthers])
})

// Now is noon of 14 January 2026. 23:59 of the day before is only about twelve hours ago, yet it
// is "Yesterday", because days count and not hours. Months start at 0, so 11 is December, and
// another year is written out.
test.each([
  [new Date(2026, 0, 14, 0, 1), '12:01 AM'],
  [new Date(2026, 0, 13, 23, 59), 'Yesterday'],
  [new Date(2026, 0, 2), '2 January'],
  [new Date(2025, 11, 31), '31 December 2025'],
  [undefined, ''],
])('%s is shown as "%s"', (when, label) => {
  expect(activityLabel(when, new Date(2026, 0, 14, 12), testApp().app.get(Bhasha).of(dateTexts))).toBe(label)
})

test('a salesman who was moved to another shop finds it when he pulls the list down, and when he comes back', async () => {
  const { open, world, lifecycle, clock } = await home(SALESMAN)
  const { inbox, reload } = open()
  await vi.waitFor(() => expect(titles(inbox.shopRows)).toEqual(['Balaji Wines Main Road']))
  world.get(People).known(SALESMAN).shopIds = [world.get(Shops).all[1]!.id]
  await reload()
  await vi.waitFor(() => expect(titles(inbox.shopRows)).toEqual(['Balaji Wines Station Road']))

  // Between two shops he may have none.
  for (const shops of [[world.get(Shops).all[3]!], [], [world.get(Shops).all[1]!]]) {
    lifecycle.become('hidden')
    world.get(People).known(SALESMAN).shopIds = shops.map(({ id }) => id)
    // He is away for a minute each time. The empty list in the middle checks that the old shop's
    // row goes even when no other takes its place.
    await clock.move(60_000)
    lifecycle.become('front')
    await clock.move(1000)
    await vi.waitFor(() => expect(titles(inbox.shopRows)).toEqual(shops.map(({ name }) => name)))
  }
})

test('who gets another role while his lists are on their way has the shops of the new one', async () => {
  // Once a shop is added, once one is taken away. The change comes after the first list of shops
  // has arrived but while the list of groups is still delayed.
  for (const [before, now] of [
    [[0], [0, 3]],
    [[0, 3], [0]],
  ] as const) {
    const { app, open, order, world, clock, asked } = await home(EXECUTIVE)
    const shops = world.get(Shops).all
    const person = world.get(People).known(EXECUTIVE)
    person.shopIds = before.map((at) => shops[at]!.id)
    await order('delay', { path: '/api/chat/groups', ms: 5000, before: true })
    const { inbox } = open()
    const provider = app.get(ShopSelectionProvider)
    await vi.waitFor(() => expect(provider.shops).toHaveLength(before.length))
    person.shopIds = now.map((at) => shops[at]!.id)
    await clock.move(5000)
    // Only the loss is told to the app as a new role. When a shop is added, it has to notice from
    // the answers it gets.
    if (now.length < before.length) followRole(app, 'salesman')
    await vi.waitFor(() => expect(titles(inbox.shopRows)).toEqual(now.map((at) => shops[at]!.name)))
    // One list of shops at the start and one after the change: neither kept from before nor asked
    // for again and again.
    expect(asked('/api/shops')).toBe(2)
  }
})

test('what never got through is still found by whoever was moved to another shop, also after a restart', async () => {
  const { app, open, world, restart } = await home(SALESMAN)
  const { inbox, reload } = open()
  await vi.waitFor(() => expect(inbox.shopRows[0]?.group).toBeDefined())
  const groupId = inbox.shopRows[0]!.group!.id
  world.get(People).known(SALESMAN).shopIds = [world.get(Shops).all[3]!.id]
  // On the server he has already left this shop, so the message stays in the outbox. Its row must
  // remain although the group is no longer among his.
  const [id] = await app.get(ChatOutbox).enqueue({ groupId, body: 'Sale of yesterday' })
  await reload()
  const unsent = (rows: InboxState) => rows.groupRows.filter(({ preview }) => preview === 'Not sent')
  await vi.waitFor(() => expect(titles(unsent(inbox))).toEqual(['Balaji Wines Main Road']))

  const next = restart()
  await next.get(AuthProvider).restoreSession()
  const again = new ShellState(next)
  await again.reload()
  // Until the outbox is opened nobody knows of the unsent message. Opening it brings the row back,
  // and choosing that row must find the old group.
  expect(unsent(again.inbox)).toEqual([])
  await next.get(ChatOutbox).open()
  const group = unsent(again.inbox)[0]!.group!
  again.home.select({ group, hisaabWala: true })
  expect([group.id, again.inbox.chosen?.id]).toEqual([groupId, groupId])
  // The row lives only as long as its message: once that is discarded, the group goes from the
  // list.
  await next.get(ChatOutbox).discard(id!)
  expect(unsent(again.inbox)).toEqual([])
})

test('taps that come before what they open lead to one sheet, and to none over a chat opened meanwhile', async () => {
  const { open } = await home(OWNER)
  const early = open().actions
  // Not awaited, so both taps happen before either sheet is there. The first tap wins, and the
  // second must not put its sheet on top.
  void early.openSettings()
  await early.newChat()
  await vi.waitFor(() => expect(pageStack.open).not.toEqual([]))
  expect(pageStack.open.map(({ layer }) => layer.door?.name)).toEqual(['V2SettingSheet'])
  // The page stack is shared by the whole module, so it is emptied for whatever comes next.
  pageStack.closeAll()

  const { actions } = open()
  const tapped = actions.openSettings()
  // This page has no door, which is how the check below knows it. It opens while the settings are
  // still loading, so they must stay away.
  void pageStack.push({ as: 'page', content: () => null })
  await tapped
  expect(pageStack.open.map(({ layer }) => layer.door)).toEqual([undefined])
  pageStack.closeAll()
})
