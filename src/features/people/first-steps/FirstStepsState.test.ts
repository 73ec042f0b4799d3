/*
 * Checks when FirstStepsState asks the server and whose answers it takes. The number of stock
 * requests is the measure: it shows which shops a check has left out because their step was
 * already seen done. The second test lets a slow answer arrive after a newer check, then a failure
 * and the end of the session.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { FirstStepsState } from './FirstStepsState.ts'

const STOCK = '/api/inventory/stocks/smart-setup/state'

async function owner() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  await phone.app.get(ShopSelectionProvider).ensureLoaded()
  const { shops } = phone.app.get(ShopSelectionProvider)
  const steps = phone.app.get(FirstStepsState)
  // Counts over the whole phone, also after the app is opened anew.
  const asked = () => phone.sent.filter((call) => call.endsWith(STOCK)).length
  return { ...phone, shops, steps, asked }
}

test('the check waits for the chats, runs once for the same shops, and again when something may be done', async () => {
  const { app, shops, steps, asked, open } = await owner()
  // Not awaited: it stands still until the list of chats has loaded.
  const first = steps.follow(shops, 0)
  expect(asked()).toBe(0)
  await app.get(ChatGroupsController).refresh()
  await first
  expect([asked(), steps.haal?.stock]).toEqual([
    7,
    { haal: 'parkhiKePaas', shopId: shops[5]!.id, shopNaam: 'Balaji Wines Temple Street' },
  ])
  // A new array with the same ids counts as the same shops.
  await steps.follow([...shops], 0)
  expect(asked()).toBe(7)
  // Again only of the two shops whose stock isn't in the books yet.
  await steps.follow(shops, 1)
  // The risen revision forces a check: 7 + 2 = 9.
  expect(asked()).toBe(9)
  app.get(SalesTaazgi).raise()
  await expect.poll(asked).toBe(11)
  const next = open()
  await next.session.isAuthenticated()
  await next.get(ChatGroupsController).refresh()
  await next.get(FirstStepsState).checkShuruat(shops)
  // The done steps outlast the app's restart, so again just two are asked: 11 + 2 = 13.
  expect([asked(), next.get(FirstStepsState).haal]).toEqual([13, steps.haal])
})

test('other shops clear the card at once, and the answers of an earlier check change nothing', async () => {
  const { app, shops, steps, order, clock, asked } = await owner()
  await app.get(ChatGroupsController).refresh()
  await steps.checkShuruat(shops.slice(6))
  expect(steps.haal?.stock.haal).toBe('baaki')
  await order('delay', { path: STOCK, ms: 5000, times: 1 })
  const late = steps.checkShuruat(shops.slice(5, 6))
  // Cleared before the first await, so no card of other shops is seen meanwhile.
  expect(steps.haal).toBeUndefined()
  // The slow request has to be out before the next check overtakes it.
  await expect.poll(asked).toBe(2)
  await steps.checkShuruat(shops.slice(0, 1))
  // Moves past the 5000 ms, so the late answer comes in and is dropped.
  await clock.move(6000)
  await late
  expect([steps.haal?.stock.haal, steps.haal?.bikri.haal]).toEqual(['hua', 'hua'])

  await order('fail', { path: STOCK, times: 1, status: 400 })
  await steps.recheckShuruat()
  expect(steps.haal?.stock.haal).toBe('hua')
  await app.session.clearSession()
  expect([steps.haal, steps.shops]).toEqual([undefined, []])
})
