import { resolve } from 'node:path'
import { type RunnerTestCase, test } from 'vitest'
import { Phone, type PhoneOptions } from './Phone.ts'
import { expect, lookHowSlow } from './patience.ts'
import { StandIn } from './StandIn.ts'

/**
 * A road that a user takes, on the built app in a real browser:
 *
 * ```ts
 * // e2e/cash.e2e.ts
 * road('a cash request reaches the manager', async ({ phone, standIn, newPhone }) => {
 *   await phone.open('/')
 *   await phone.get('v2-tab-2').tap()
 *   await standIn.call('POST /standin/fail', { path: '/api/finance', cut: true })
 *   await expect(phone.page.getByText('Not sent')).toBeVisible()    // waits by itself
 * })
 * ```
 *
 * Each road has a world as at the start and a phone as new; `newPhone()` gives further ones.
 */
export const road = test
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from the pattern what a fixture needs
  .extend('server', { scope: 'worker' }, async ({}, { onCleanup }) => {
    const server = await StandIn.start()
    onCleanup(() => server.end())
    return server
  })
  // biome-ignore lint/correctness/noEmptyPattern: as above
  .extend('shelf', { scope: 'worker' }, async ({}, { onCleanup }) => {
    const phones: Phone[] = []
    onCleanup(async () => void (await Promise.all(phones.map((phone) => phone.switchOff()))))
    return phones
  })
  .extend('standIn', async ({ server }) => {
    lookHowSlow()
    // The road before may have left it stopped.
    await server.startAgain()
    await server.call('POST /standin/reset')
    return server
  })
  .extend('keepsApp', false)
  .extend('newPhone', async ({ standIn, shelf, keepsApp, task }, { onCleanup }) => {
    const phones: Phone[] = []
    const special = new Set<Phone>()
    onCleanup(async () => {
      if (task.result?.state === 'fail') await keepPictures(phones, task)
      const uncaught = phones.flatMap((phone) => phone.uncaught)
      await Promise.all(phones.map((phone) => (special.has(phone) ? phone.switchOff() : putBack(phone, shelf))))
      expect(uncaught).toEqual([])
    })
    return async (options?: PhoneOptions) => {
      const isPlain = !options && !keepsApp
      const phone = (isPlain && shelf.pop()) || (await Phone.switchOn(standIn, { keepsApp, ...options }))
      phone.getPatient()
      if (!isPlain) special.add(phone)
      phones.push(phone)
      return phone
    }
  })
  .extend('phone', ({ newPhone }) => newPhone())

/** The same on phones that install the app: for starts without a network, notifications, and what other apps share. */
export const installedRoad = road.extend('keepsApp', true)

/** What each phone shows when a road has failed. The report names the pictures. */
async function keepPictures(phones: readonly Phone[], { name, result }: RunnerTestCase): Promise<void> {
  for (const [at, { page }] of phones.entries()) {
    const path = resolve('.cache/failed-roads', `${name.replaceAll(/\W+/g, '-')}-${at + 1}.png`)
    await page.screenshot({ path }).then(
      () => (result!.errors![0]!.message += `\nThe phone then: ${path}`),
      () => {},
    )
  }
}

/** For the next road, unless it can't be wiped any more. */
async function putBack(phone: Phone, shelf: Phone[]): Promise<void> {
  await phone.wipe().then(
    () => shelf.push(phone),
    () => phone.switchOff(),
  )
}

export { expect, patient } from './patience.ts'
