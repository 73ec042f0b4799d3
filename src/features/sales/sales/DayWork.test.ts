/*
 * Follows a shop's days, sheets and stock through changes, failures and a lost network. Most tests
 * go through accounts(), which signs in, opens the shop's group and waits for the first load; the
 * last one builds its own group, to control the messages exactly. Orders to the test server change
 * data or make calls fail, and the test clock is moved by hand to reach the retry.
 */
import { observable, runInAction } from 'mobx'
import { expect, onTestFinished, test, vi } from 'vitest'
import { nextTask } from '#core/async/nextTask.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { listGroups } from '#data/chat/chat/groupCalls.ts'
import { SmartStockService } from '#data/stock/stock-setup/SmartStockService.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { DayWork } from './DayWork.ts'

/** The accounts of the shop whose group is called so. */
async function accounts(phone: string, name: string) {
  const connectivity = testConnectivity()
  const tools = testApp({ connectivity })
  const { app } = tools
  await signIn(tools, phone)
  const group = (await listGroups(app.get(ChatApi))).value!.find((one) => one.name === name)!
  const shopId = group.shopId!
  const chat = new ChatGroupController(app, group)
  // The messages are a getter, so that DayWork's reaction reads the chat's present list and hears
  // of its changes. A plain value would stay as it was here.
  const day = new DayWork(app, {
    get messages() {
      return chat.visibleMessages
    },
    dayTarget: { groupId: group.id, shopId },
    isCurrent: true,
  })
  void chat.start()
  day.start()
  // The stock is set in the same step as the days, so once it is there the first load has ended.
  await vi.waitFor(() => expect(day.stock).toBeDefined())
  const sheets = () => day.days.flatMap(({ records }) => records)
  return { ...tools, connectivity, day, shopId, sheets }
}

test('a shop’s first sheet appears by itself, and stays when the network goes', async () => {
  const { day, sheets, order, shopId, connectivity } = await accounts('9000000010', 'Lakshmi Wines New Road')
  expect([day.stock?.status, sheets()]).toEqual(['none', []])
  await order('sheet', { shop_id: shopId, amount: 700 })
  await vi.waitFor(() => expect(sheets().map(({ totalSales }) => totalSales)).toEqual([700]))
  // The network goes before the load fails, so DayWork plans no retry. The load knows neither
  // stock nor days, and both stay as they were: one sheet.
  connectivity.become('none')
  await order('fail', { path: '/api', times: 20, status: 503 })
  await day.load()
  expect([day.stock?.status, sheets().length]).toEqual(['none', 1])
})

test('figures that could not be loaded after a change come a little later', async () => {
  const { sheets, order, shopId, clock } = await accounts('9000000010', 'Lakshmi Wines New Road')
  // Ordered before the sheet, so that the failure is waiting when the change sets off a load.
  await order('fail', { path: '/api/sales', status: 500 })
  await order('sheet', { shop_id: shopId, amount: 700 })
  // The retry comes 10 000 ms after the failure. Each attempt moves the clock by 1000, so about
  // ten of them reach it.
  await vi.waitFor(async () => {
    await clock.move(1000)
    expect(sheets().map(({ totalSales }) => totalSales)).toEqual([700])
  })
})

test('an old sheet is fetched when somebody asks for it; one of another shop, or without a network, is not shown', async () => {
  const { day, sheets, order, world, clock } = await accounts('9000000003', 'Balaji Wines Main Road')
  const { daily_sales } = world.holds() as { daily_sales: { id: string; shopId: string }[] }
  // Splits the sales into those of this shop and those of others: the undefined id picks the
  // second filter.
  const [main, station] = [day.shopId, undefined].map((shopId) =>
    daily_sales.filter((sale) => (shopId ? sale.shopId === shopId : sale.shopId !== day.shopId)),
  ) as [typeof daily_sales, typeof daily_sales]
  const old = main[20]!.id
  // This sheet is among the loaded days, so ask answers its key without fetching it.
  expect(await day.ask(sheets()[0]!.id)).toMatchObject({ key: `parcha-${sheets()[0]!.id}` })
  await order('fail', { path: '/api/sales', times: 5, cut: true })
  // A cut call brings neither data nor a status, which ask tells apart from a refusal. Asking
  // again works once the ordered cuts are used up.
  expect(await day.ask(old)).toBe('noNetwork')
  await vi.waitFor(async () => expect(await day.ask(old)).toMatchObject({ key: `parcha-${old}` }))
  Object.assign(main[20]!, { amount: 1234 })
  // The old sheet is in none of the days, so it is kept separately, and each load fetches it again
  // by its id.
  await day.load()
  expect(day.recordWithId(old)?.totalSales).toBe(1234)
  // Only the call for the single sheet fails now, while the days arrive. That alone must plan a
  // retry, or the sheet would stay at 1234.
  await order('fail', { path: `/api/sales/daily-sales/${old}`, status: 500 })
  Object.assign(main[20]!, { amount: 5678 })
  await day.load()
  await vi.waitFor(async () => {
    await clock.move(1000)
    expect(day.recordWithId(old)?.totalSales).toBe(5678)
  })
  // A sheet of another shop gets the same answer as an id that doesn't exist.
  expect(await day.ask(station[0]!.id)).toBe('notFound')
  expect(await day.ask('nothing')).toBe('notFound')
})

test('a new notice loads the days again, but neither a text nor what comes because somebody reads further up', async () => {
  const tools = testApp()
  await signIn(tools, '9000000010')
  // Its seq of 20 is the oldest when the day starts, and so the mark below which notices don't
  // count.
  const text = { id: '20', seq: 20, kind: 'text', metadata: {} } as ChatMessage
  const notice = (seq: number): ChatMessage => ({
    ...text,
    id: `${seq}`,
    seq,
    kind: 'system',
    metadata: { record_id: 'r' },
  })
  const dayTarget = { groupId: 'g', shopId: 's' }
  // Not deep: the messages stay plain objects, and a change is seen when the whole list is
  // replaced.
  const group = observable({ messages: [text], dayTarget, isCurrent: true }, {}, { deep: false })
  // A load with a shop asks for the setup state once, so these calls count the loads.
  const load = vi.spyOn(tools.app.get(SmartStockService), 'getSetupState')
  const loadsAfter = async (...messages: ChatMessage[]) => {
    load.mockClear()
    runInAction(() => {
      group.messages = messages
    })
    await nextTask()
    return load.mock.calls.length
  }
  const day = new DayWork(tools.app, group)
  onTestFinished(day.start())
  // The first load must have ended. A request during it would be put off until after it, and blur
  // the counts below.
  await vi.waitFor(() => expect([load.mock.calls.length, day.loading]).toEqual([1, false]))
  // Notice 10 lies below 20 and message 21 is a text, so neither reaches the reaction. Notice 22
  // does, and gives one load.
  expect(await loadsAfter(notice(10), text, { ...text, id: '21', seq: 21 })).toBe(0)
  expect(await loadsAfter(notice(10), text, notice(22))).toBe(1)
})
