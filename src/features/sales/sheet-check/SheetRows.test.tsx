/*
 * Checks that the card of a long sheet counts the doubtful rows of the whole sheet, not just of
 * the part in the list, and that the count stays when the record comes again but its rows can't be
 * fetched.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { painted } from '#core/async/painted.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { pendingSales } from '#data/sales/sales/dailySalesCalls.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { testView } from '#kit/testView.tsx'
import SheetRows from './SheetRows.tsx'

test('the card of a long sheet tells how many of all its rows need a look, and goes on doing so when it comes again', async () => {
  const { platform, world, order } = testApp()
  const { app, place, redraw } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const line = { category: 'Beer', name: 'Bluekite 650', brand: 'Bluekite', size: '650 ML', qty: 1, amount: 180 }
  // Every row is in doubt, so the right count is 30; the amounts add up too, 30 × 180 = 5400.
  const lines = Array.from({ length: 30 }, () => ({ ...line, doubt: { code: 'low_confidence' } }))
  const shopId = world.get(Shops).all[0]!.id
  const { id } = world.get(DailySales).add({ shopId, day: '2026-01-12', amount: 5400, lines })
  const record = (await pendingSales(app.get(ApiClient))).data!.find((one) => one.id === id)!
  const draw = (now: typeof record) => redraw(<SheetRows record={now} group={{ role: 'manager' } as OpenGroup} />)
  draw(record)
  await expect.poll(() => place.textContent).toContain('30 rows to check')
  // From here on the whole sheet can't be fetched, so a count that stays must come from the rows
  // loaded before.
  await order('fail', { path: `/api/sales/daily-sales/${id}`, times: 99 })
  // A new object with the same id: the effect runs again, while the Load made for that id is kept.
  draw({ ...record, notes: 'again' })
  await painted()
  await painted()
  // Read once, after two paints: a poll would be content with a count that comes back later.
  expect(place.textContent).toContain('30 rows to check')
})
