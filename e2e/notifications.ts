import type { Phone } from './Phone.ts'
import { expect, patient } from './road.ts'
import type { StandIn } from './StandIn.ts'

/** The numbers of those whose phones take notifications. */
export const reached = async (standIn: StandIn): Promise<string[]> =>
  (await standIn.call('GET /standin/world')).push_devices.map(({ phone }: { phone: string }) => phone)

/** The words of the notifications that the phone shows. */
export const shown = ({ page }: Phone) =>
  page.evaluate(async () => {
    const worker = await navigator.serviceWorker.ready
    return (await worker.getNotifications()).map(({ title, body }) => `${title}: ${body}`)
  })

/** First the phone keeps the whole app, some 500 files: beside much other work that takes longer than anything else. */
export const INSTALLING = {
  get timeout() {
    return patient(150_000)
  },
}

export async function signInReached(phone: Phone, standIn: StandIn, number: string) {
  await phone.allow('notifications')
  await phone.signIn(number)
  await expect.poll(() => reached(standIn), INSTALLING).toContain(number)
}

/** What runs here runs in the service worker. */
const worker = ({ page }: Phone) => page.context().serviceWorkers()[0]!

/** The browser of a test shows all its windows at once, so the service worker is told that this one is hidden. */
export const toBackground = (phone: Phone) =>
  worker(phone).evaluate(() => {
    const { prototype } = (self as unknown as { WindowClient: { prototype: object } }).WindowClient
    Object.defineProperties(prototype, { visibilityState: { get: () => 'hidden' }, focused: { get: () => false } })
  })

/** `action`: one of its buttons. */
export const tap = (phone: Phone, title: string, action = '') =>
  worker(phone).evaluate(
    async ([wanted, action]) => {
      const { registration } = self as unknown as { registration: ServiceWorkerRegistration }
      const notification = (await registration.getNotifications()).find(({ title }) => title === wanted)
      // Only the browser itself makes events whose work it waits for.
      const event = Object.assign(new Event('notificationclick'), { notification, action, waitUntil: () => {} })
      dispatchEvent(event)
    },
    [title, action],
  )

/** As the push service brings it, also to a phone on which the app is closed. */
export async function arrive({ page }: Phone, message: object): Promise<void> {
  const browser = await page.context().newCDPSession(page)
  const found = new Promise<string>((answer) => {
    browser.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) =>
      answer(registrations[0]!.registrationId),
    )
  })
  await browser.send('ServiceWorker.enable')
  const data = JSON.stringify(message)
  const { origin } = new URL(page.url())
  await browser.send('ServiceWorker.deliverPushMessage', { origin, registrationId: await found, data })
}

/** What a tapped notification leaves for the app, on a phone that keeps no app and so shows none. */
export async function followTap({ page }: Phone, standIn: StandIn, number: string, data: object): Promise<void> {
  const { people } = await standIn.call('GET /standin/world')
  const { tenantId, id } = people.find(({ phone }: { phone: string }) => phone === number)
  await page.evaluate(
    async (left) => {
      const settled = <T>(asked: IDBRequest<T>) =>
        new Promise<T>((done) => {
          asked.onsuccess = () => done(asked.result)
        })
      const store = await settled(indexedDB.open('brevanto'))
      const boxes = store.transaction('boxes', 'readwrite').objectStore('boxes')
      await Promise.all(Object.entries(left).map(([key, value]) => settled(boxes.put(value, ['push', key]))))
      store.close()
      navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data: { tap: true } }))
    },
    { owner: `${tenantId}/${id}`, tap: JSON.stringify(data) },
  )
}
