import { type Bench, median } from './Bench.ts'

const TIMES = 3
const INSTALL_MS = 120_000

/** How long somebody waits who shares ten photos of a camera from another app. */
export default async function shareIn(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  const { page } = phone
  // `ready` would wait for ever when a file of the app could not be fetched.
  await page.waitForFunction(() => navigator.serviceWorker.controller !== null, undefined, { timeout: INSTALL_MS })
  await phone.slowDown(4)
  const times: number[] = []
  for (let run = 0; run < TIMES; run++) {
    await phone.open()
    await page.locator('[data-testid^="v2-hisaab-"]').first().waitFor()
    await page.evaluate(shareTenPhotos)
    await page.locator('[data-testid^="share-group-"]').first().waitFor()
    times.push(Date.now() - (await page.evaluate(() => Number(sessionStorage.sharedAt))))
    await page.locator('[data-testid="share-incoming"] img').nth(9).waitFor()
    await page.goBack()
    await page.locator('[data-testid="share-incoming"]').waitFor({ state: 'detached' })
  }
  const what = 'Ten photos of 5 MB shared from another app, to the list of groups'
  bench.figure({ what, value: median(times), unit: 'ms', slowed: 4 })
}

/** Runs in the page, in place of the phone's share sheet. */
async function shareTenPhotos() {
  const canvas = new OffscreenCanvas(4000, 3000)
  const paper = canvas.getContext('2d')!
  for (let at = 0; at < 2000; at++) {
    paper.fillStyle = `hsl(${at % 360} 60% 60%)`
    paper.fillRect((at * 97) % 4000, (at * 61) % 3000, 120, 90)
  }
  const drawn = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  // What follows a photo's end is nobody's concern, and makes it as heavy as a camera's.
  const parts = [drawn, new Uint8Array(Math.max(0, 5_000_000 - drawn.size))]
  const photos = new DataTransfer()
  for (let at = 0; at < 10; at++) photos.items.add(new File(parts, `${at}.jpg`, { type: 'image/jpeg' }))
  const form = Object.assign(document.createElement('form'), {
    action: '/share-in',
    method: 'post',
    enctype: 'multipart/form-data',
  })
  const files = Object.assign(document.createElement('input'), { type: 'file', name: 'files', multiple: true })
  files.files = photos.files
  form.append(files)
  document.body.append(form)
  sessionStorage.sharedAt = Date.now()
  form.submit()
}
