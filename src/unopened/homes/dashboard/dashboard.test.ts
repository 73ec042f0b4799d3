/*
 * Checks the summary from both ends: the first test signs in and asks through `DashboardService`
 * against the test backend, the second feeds bare JSON to the reader, and the third needs only
 * `sizeBucket`.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { DashboardService } from './DashboardService.ts'
import { readDashboardSummary } from './DashboardSummary.ts'
import { sizeBucket } from './sizeBucket.ts'

// Each period is asked for as "custom", so the dates under test are exactly those that go out.
test('a summary is of the days and the shop that were asked for, and agrees with the books', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const [main, station] = phone.world.get(Shops).all
  // Counted from the phone's clock, not the computer's, so that the day fits the world of the
  // test.
  const day = addDays(businessToday(phone.clock.now()), -1)
  const service = phone.app.get(DashboardService)
  const read = async (shopId: string, from = day, to = day) =>
    (await service.getSummary({ dateFilter: 'custom', startDate: from, endDate: to, shopId })).data!
  const yesterday = await read(main!.id)
  expect(yesterday).toMatchObject({
    todaysSales: { totalSales: 1, pendingSales: 1, totalAmount: 39_370 },
    expenseAmount: 8220.5,
    purchaseCount: 1,
    shopSummaries: [{ shopName: main!.name, totalAmount: 39_370 }],
  })
  // Whatever was sold must also be among the stocked sizes; order and further sizes don't matter.
  expect(yesterday.stockedSizeBuckets).toEqual(
    expect.arrayContaining(['Beer', '750ml', ...yesterday.coveredSizeBuckets]),
  )
  expect(yesterday.teamStatus?.shops[0]).toMatchObject({ submittedCount: 1, missingCount: 1 })
  // Both ends count: from six days before `day` up to `day` is seven days, here with seven sales.
  const week = await read(main!.id, addDays(day, -6))
  expect([week.todaysSales.totalSales, week.purchaseCount]).toEqual([7, 5])
  expect((await read(station!.id)).todaysSales.totalAmount).not.toBe(0)
  // A refusal comes back as an answer with its status; it isn't thrown.
  expect((await service.getSummary({ dateFilter: 'today', shopId: 'of others' })).statusCode).toBe(403)
})

test('a summary without its time, or with half a sale, can’t be read; whatever else is missing is nothing', () => {
  // Gives back a function, because `toThrow` has to make the call itself; the good case calls it
  // on the spot.
  const read = (json: object) => () => readDashboardSummary(new JsonFields(json))
  const at = { generated_at: '2026-03-05T10:00:00Z' }
  expect(read(at)()).toMatchObject({ purchaseAmount: 0, todaysSales: { totalAmount: 0 }, topProducts: [] })
  expect(read({})).toThrow()
  expect(read({ ...at, purchase_count: 1.5 })).toThrow()
})

test('bottles are added up by size, all beer together', () => {
  const bottles = [
    ['Non-Beer', '750 ML'],
    ['Beer', '650 ML'],
    ['Whisky', ' 180 '],
    ['Whisky', '1 Ltr'],
    ['Whisky', '750ml (Full)'],
    ['Whisky', ''],
  ] as const
  // The category is asked first, so 650 ML of beer loses its size. A bottle without a size still
  // gets a group, "—".
  expect(bottles.map(([category, size]) => sizeBucket(category, size))).toEqual([
    '750ml',
    'Beer',
    '180ml',
    '1000ml',
    '750ml',
    '—',
  ])
})
