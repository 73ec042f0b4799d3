import { expect as pageExpect } from 'playwright/test'
import { test } from 'vitest'
import { Phone } from './Phone.ts'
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
 * Each file has its own server, each road a world as at the start and a new phone; `newPhone()` gives further ones.
 */
export const road = test
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from the pattern what a fixture needs
  .extend('server', { scope: 'file' }, async ({}, { onCleanup }) => {
    const server = await StandIn.start()
    onCleanup(() => server.end())
    return server
  })
  .extend('standIn', async ({ server }) => {
    // The road before may have left it stopped.
    await server.startAgain()
    await server.call('POST /standin/reset')
    return server
  })
  .extend('newPhone', async ({ standIn }, { onCleanup }) => {
    const phones: Phone[] = []
    onCleanup(async () => {
      await Promise.all(phones.map((phone) => phone.switchOff()))
      expect(phones.flatMap((phone) => phone.uncaught)).toEqual([])
    })
    return async (...options: Parameters<typeof Phone.switchOn> extends [unknown, ...infer Rest] ? Rest : never) => {
      const phone = await Phone.switchOn(standIn, ...options)
      phones.push(phone)
      return phone
    }
  })
  .extend('phone', ({ newPhone }) => newPhone())

/** Playwright's own: it waits until a page is as expected. The time only ends what never will be. */
export const expect = pageExpect.configure({ timeout: 30_000 })
