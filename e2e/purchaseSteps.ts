import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Phone } from './Phone.ts'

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
