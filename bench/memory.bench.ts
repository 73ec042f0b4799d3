import type { Phone } from '../e2e/Phone.ts'
import type { Bench } from './Bench.ts'

const EARLY = 10
const LATE = 40

/** What a page leaves behind when it is closed adds up, until the phone ends the app. */
export default async function memory(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  let early = 0
  for (let round = 1; round <= LATE; round++) {
    await openAndClose(phone)
    if (round === EARLY) early = await heldBytes(phone)
  }
  const grown = Math.round(((await heldBytes(phone)) - early) / 10_000) / 100
  const what = `Memory after a group, a sheet and a page were opened ${LATE} times, above that after ${EARLY}`
  bench.figure({ what, value: grown, unit: 'MB', atMost: 1 })
}

async function openAndClose({ page, get }: Phone): Promise<void> {
  const [settings, end] = [get('v2-setting-kholo'), get('v2-setting-bahar')]
  const gone = { state: 'detached' } as const
  await page.locator('[data-testid^="v2-hisaab-"]').first().tap()
  await get('v2-likhiye').waitFor()
  await page.goBack()
  await get('v2-likhiye').waitFor(gone)
  await settings.tap()
  await end.waitFor()
  await page.goBack()
  await end.waitFor(gone)
  await settings.tap()
  await get('v2-setting-team').tap()
  await get('v2-team-jodo').waitFor()
  await page.goBack()
  await get('v2-team-jodo').waitFor(gone)
}

async function heldBytes({ page }: Phone): Promise<number> {
  const browser = await page.context().newCDPSession(page)
  // What was let go only now is found by the second look.
  for (let look = 0; look < 2; look++) await browser.send('HeapProfiler.collectGarbage')
  const { usedSize } = await browser.send('Runtime.getHeapUsage')
  await browser.detach()
  return usedSize
}
