/*
 * Checks what dropLeftBehind deletes and, above all, what it must keep. Both tests move the
 * phone's clock by days and let a request to the server confirm the new time, or leave it out to
 * play a date that has jumped. The files left on the phone show the result: first those of
 * half-done sales and bills, then those of unsent chat messages and trays.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { readSmartSaleDraft } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { readSmartPurchaseDraft } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { dropLeftBehind } from './dropLeftBehind.ts'

const DAY = 86_400_000

test('photos of a sale or a bill that a colleague has left half done go after a day; what may be booked stays', async () => {
  const phone = testApp()
  const { app, clock } = phone
  const photo = async (name: string) => {
    await app.platform.files.write(name, 'photo')
    return name
  }
  const now = clock.now().toISOString()
  const json = async (key: string, more: object = {}) =>
    new JsonFields({ key, created_at: now, updated_at: now, saved_at: now, ...more })
  const sale = async (key: string, more?: object) =>
    readSmartSaleDraft(await json(key, { image_paths: [await photo(`${key}.jpg`)], ...more }), clock.now())
  const bill = readSmartPurchaseDraft(await json('bill', { bill_image_paths: [await photo('bill.jpg')] }), clock.now())
  await app.get(SmartSaleDraftService).saveDraft(await sale('sale'))
  // A payload that was sent means that the sale may be booked, so its photo has to outlive the
  // others.
  const sent = { screen_state_snapshot: { sent_payload: {} } }
  await app.get(SmartSaleDraftService).saveDraft(await sale('on its way', sent))
  await app.get(SmartPurchaseDraftService).saveDraft(bill)
  // Without somebody signed in dropLeftBehind returns before it deletes anything.
  await signIn(phone, '9000000003')
  const left = async (days: number, hasNetwork = true) => {
    clock.set(new Date(clock.now().getTime() + days * DAY))
    // The answer brings the server's time up to the phone's. Left out, the two stay apart by the
    // days just added, and half-done drafts aren't touched while they differ by an hour or more.
    if (hasNetwork) await app.get(ApiClient).get('/api/shops')
    await dropLeftBehind(app)
    return (await app.platform.files.list()).map(({ path }) => path).sort()
  }
  const all = ['bill.jpg', 'on its way.jpg', 'sale.jpg']
  expect(await left(0.5)).toEqual(all)
  // Its date may have jumped.
  expect(await left(300, false)).toEqual(all)
  // No day is added, but the clocks agree again: the drafts are now 300.5 days old, and only the
  // sent one stays.
  expect(await left(0)).toEqual(['on its way.jpg'])
})

test('what a former colleague never got sent goes after half a year, and nobody else’s', async () => {
  const connectivity = testConnectivity()
  const phone = testApp({ connectivity })
  const { app, clock } = phone
  const files = async () => (await app.platform.files.list()).map(({ path }) => path.split('/').at(-1)).sort()
  const pass = (days: number) => clock.set(new Date(clock.now().getTime() + days * DAY))
  const start = async (number: string) => {
    connectivity.kind = 'wifi'
    await signIn(phone, number)
    await app.get(ApiClient).get('/api/shops')
    // Offline before anything is queued, so that the messages stay unsent and keep their photos.
    connectivity.kind = 'none'
    await dropLeftBehind(app)
  }
  // Leaves two files under whoever is signed in, one in a tray and one in the outbox.
  const leave = async (name: string) => {
    const photo = new File(['photo'], `${name}.jpg`, { type: 'image/jpeg' })
    await app.platform.files.write(`tray/${name}.jpg`, photo)
    await app
      .get(KeptTrays)
      .open('group')
      .write([{ path: `tray/${name}.jpg` }])
    await app.platform.files.write(`sent/${name}-sent.jpg`, photo)
    await app.get(ChatOutbox).enqueue({ groupId: 'group', body: name, files: [`sent/${name}-sent.jpg`] })
  }
  await start('9000000006')
  await leave('gone')
  await start('9000000007')
  await leave('here')
  pass(170)
  // Signing in again moves his last day here to day 170, while the first one's stays at day 0.
  await start('9000000007')
  await start('9000000003')
  // 170 days are within the 180, so both files of both people are there.
  expect(await files()).toHaveLength(4)

  // A phone whose date has jumped has heard no answer since.
  pass(4000)
  await dropLeftBehind(app)
  pass(-4000)
  expect(await files()).toHaveLength(4)

  pass(15)
  await start('9000000003')
  // Now 185 days have passed for the first one and 15 for the second.
  expect(await files()).toEqual(['here-sent.jpg', 'here.jpg'])
})
