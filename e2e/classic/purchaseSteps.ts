import { drawRegisterPage } from '../../backend/media/drawRegisterPage.ts'
import type { Phone } from '../Phone.ts'

/** The screen is reached from the gallery alone. */
export async function enterPurchase(phone: Phone, language = 'en') {
  await phone.open(`/gallery.html?phone&language=${language}#SmartPurchase.older`)
  await phone.get('gallery-purchase').tap()
  await phone.get('ai-purchase').waitFor()
}

/** A photo as a phone keeps it; each name is another paper. */
export async function photoOf(name: string) {
  const buffer = Buffer.from(await drawRegisterPage(name, { longSide: 900 }).bytes())
  return { name: 'image.jpg', mimeType: 'image/jpeg', buffer }
}

/** Chooses saved photos. */
export async function addPages(phone: Phone, paper: 'bill' | 'gatePass', ...names: string[]) {
  await phone.get(`purchase-add-${paper}`).tap()
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('purchase-gallery').tap()
  await (await chooser).setFiles(await Promise.all(names.map(photoOf)))
}

export async function readPages(phone: Phone) {
  await phone.get('purchase-process').tap()
  await phone.get('purchase-extract').tap()
}

/** Ends when the rows around the new place are drawn. */
export const scroll = (phone: Phone, to: number) =>
  phone.get('purchase-rows').evaluate(async (list, to) => {
    list.scrollTo(0, to)
    await new Promise((resolve) => setTimeout(resolve, 80))
    return list.scrollTop
  }, to)

/** Only the rows near the screen are drawn. */
export async function rowOf(phone: Phone, number: number) {
  const row = phone.get(`purchase-row-${number}`)
  let at = await scroll(phone, 0)
  while ((await row.count()) === 0) {
    const next = await scroll(phone, at + 450)
    if (next === at) throw new Error(`There is no row ${number}`)
    at = next
  }
  await row.scrollIntoViewIfNeeded()
  return row
}
