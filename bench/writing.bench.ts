/*
 * Measures writing in a group at the processor's full speed. First come short texts, from the tap
 * on the send button until the list contains them, then large photos, from their choice until the
 * preview has gone. Both are observed inside the page: the texts by a watcher on the list, the
 * photos by the browser's own record of long tasks.
 */
import { writeFile } from 'node:fs/promises'
import { type Bench, median } from './Bench.ts'

const TEXTS = 15
const PHOTOS = 5

export default async function writing(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000006')
  await phone.page.locator('[data-testid^="v2-group-"]').first().tap()
  await phone.get('v2-likhiye').waitFor()

  const times: number[] = []
  for (let at = 0; at < TEXTS; at++) {
    // The full stop keeps the texts apart: without it, "Measured 1" would also be found in
    // "Measured 11".
    const text = `Measured ${at}.`
    await phone.get('v2-likhiye').fill(text)
    times.push(
      await phone.page.evaluate(async (text) => {
        const list = document.querySelector('[data-testid="v2-chat-suchi"]')!
        const start = performance.now()
        const seen = new Promise<number>((done) => {
          const look = new MutationObserver(() => {
            if (!list.textContent.includes(text)) return
            look.disconnect()
            done(performance.now() - start)
          })
          // Watches before the click, so that a message added during the click itself isn't
          // missed.
          look.observe(list, { childList: true, subtree: true, characterData: true })
        })
        document.querySelector<HTMLElement>('[data-testid="v2-bhejo"]')!.click()
        return seen
      }, text),
    )
  }
  const own = Math.round(median(times) * 10) / 10
  bench.figure({ what: 'An own message, from the tap to the list', value: own, unit: 'ms', atMost: 16 })

  const paths = await Promise.all(
    Array.from({ length: PHOTOS }, async (_, at) => {
      const photo = await phone.page.evaluate((at) => {
        const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 4000 })
        const paper = canvas.getContext('2d')!
        paper.fillStyle = `hsl(${at * 70} 60% 70%)`
        paper.fillRect(0, 0, 3000, 4000)
        // Lines of text that differ from photo to photo, so that the five files aren't alike.
        for (let row = 0; row < 400; row++) paper.strokeText(`Row ${row} ${Math.sin(row + at)}`, 40, row * 10)
        // Drops the prefix of the data URL; what follows the comma is the base64 that writeFile
        // decodes.
        return canvas.toDataURL('image/jpeg', 0.9).split(',')[1]!
      }, at)
      const path = `/tmp/measured-${at}.jpg`
      await writeFile(path, photo, 'base64')
      return path
    }),
  )
  await phone.get('v2-photo').tap()
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('v2-srot-gallery').tap()
  await phone.page.evaluate(() => {
    const tasks: number[] = []
    // Kept on the window, because a later evaluate call can't reach this function's variables.
    Object.assign(window, { tasks })
    new PerformanceObserver((list) => tasks.push(...list.getEntries().map(({ duration }) => duration))).observe({
      entryTypes: ['longtask'],
    })
  })
  // Comes after the observer is in place, so that the work on the photos is recorded from its
  // beginning.
  await (await chooser).setFiles(paths)
  await phone.get('preview-bhejo').tap()
  await phone.get('chat-media-preview').waitFor({ state: 'detached' })
  // Browsers report tasks as long from 50 ms on, so 0 means that none was reported, not that
  // nothing ran.
  const longest = await phone.page.evaluate(() => Math.max(0, ...(window as unknown as { tasks: number[] }).tasks))
  const what = 'Five photos of 12 megapixels into the outbox, longest task'
  bench.figure({ what, value: Math.round(longest), unit: 'ms', atMost: 50 })
}
