/*
 * Walks a sale on one phone from its doubts to the last warning, with a stop for a picture after
 * each step. Hardly anything is asserted: a button that doesn't come ends the walk by its timeout.
 * Pictures are written only when SHOTS names a folder.
 */
import { expect, road } from './road.ts'

const SHOTS = process.env.SHOTS

road('walk', async ({ phone, standIn }) => {
  await phone.signIn('9000000006')
  await phone.open('/gallery.html?phone#SmartSale.older')
  const shot = async (name: string) => {
    // Stands before the condition, so the walk keeps the same pace with and without pictures.
    await phone.page.waitForTimeout(400)
    if (SHOTS) await phone.page.screenshot({ path: `${SHOTS}/${name}.png` })
  }
  await phone.get('gallery-sale-review').tap()
  await phone.get('doubt-place').waitFor()
  await shot('01-doubt')
  await phone.get('doubt-accept').tap()
  await expect(phone.get('doubt-place')).toHaveText('2 of 5')
  await phone.page.goBack()
  await shot('02-items')
  for (let at = 0; at < 9; at++) {
    // The wheel turns what lies under the pointer.
    await phone.page.mouse.move(200, 500)
    await phone.page.mouse.wheel(0, 560)
    await shot(`03-items-${at}`)
  }
  await phone.get('sale-next').tap()
  await shot('04-payment')
  await phone.get('pay-fill').tap()
  await shot('05-payment')
  await phone.page.mouse.wheel(0, 900)
  await shot('06-payment')
  await phone.get('sale-next').tap()
  await shot('07-confirm')
  for (let at = 0; at < 4; at++) {
    await phone.page.mouse.wheel(0, 600)
    await shot(`08-confirm-${at}`)
  }
  await phone.get('sale-next').tap()
  await shot('09-warned')
})
