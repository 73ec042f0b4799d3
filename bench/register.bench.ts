/*
 * Hands ten drawn photographs to the register of one shop, two for one set and eight for the
 * other, then measures the longest frame while they are sent. Choosing the files stays outside the
 * measurement.
 */
import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

/** Ten pages of a shop's register, as a phone photographs them. */
export default async function register(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[6].id}`).tap()
  await phone.get('v2-stock-lagao').tap()
  for (const [set, count] of [
    ['beer', 2],
    ['non_beer', 8],
  ] as const) {
    await phone.get(`v2-register-${set}`).tap()
    // The wait starts before the tap that opens the chooser, or its event could pass unheard. It
    // is awaited further down, once the pages are drawn.
    const gallery = phone.page.waitForEvent('filechooser')
    await phone.get('v2-register-gallery').tap()
    const pages = Array.from({ length: count }, async (_, at) => {
      const buffer = Buffer.from(await drawRegisterPage(`${set} ${at}`, { longSide: 4000 }).bytes())
      return { name: 'image.jpg', mimeType: 'image/jpeg', buffer }
    })
    await (await gallery).setFiles(await Promise.all(pages))
  }
  await phone.slowDown(4)
  const value = await longestFrame(phone, async () => {
    await phone.get('v2-register-bhejo').tap()
    // Keeps the measurement open until the sending is confirmed; otherwise it would end with the
    // tap.
    await phone.get('v2-register-bheja').waitFor({ timeout: 120_000 })
  })
  const what = 'Ten pages of 12 megapixels made ready and sent, the longest frame'
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed: 4 })
}
