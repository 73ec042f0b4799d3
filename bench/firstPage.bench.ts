/*
 * Collects the scripts that the page loads until something stands in its root, and adds up their
 * compressed sizes.
 */
import { gzipSync } from 'node:zlib'
import { expect } from 'playwright/test'
import type { Bench } from './Bench.ts'

export default async function firstPage(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const scripts = new Map<string, Promise<Buffer>>()
  phone.page.on('response', (answer) => {
    const isScript = answer.headers()['content-type']?.includes('javascript')
    // A script that the service worker fetches for itself doesn't count, and the same address
    // counts once.
    if (isScript && !answer.request().serviceWorker()) scripts.set(answer.url(), answer.body())
  })
  await phone.open()
  await expect(phone.page.locator('#root > *').first()).toBeVisible()
  const sizes = (await Promise.all(scripts.values())).map((script) => gzipSync(script, { level: 9 }).length)
  const bytes = sizes.reduce((sum, size) => sum + size, 0)
  bench.figure({
    what: 'JavaScript of the first page, compressed',
    value: Math.round(bytes / 100) / 10,
    unit: 'kB',
    atMost: 120,
  })
}
