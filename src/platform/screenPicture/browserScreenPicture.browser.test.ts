/*
 * Draws a page of known colours, reads single pixels back from the PNG, and checks when the screen
 * counts as touched or changed. The first test opens a dialog over the page with one piece for
 * each hard case, and follows it through two scrolls. The second sends touch events by hand to a
 * row that leaves the page between them.
 */
import { expect, onTestFinished, test } from 'vitest'
import { browserScreenPicture } from './browserScreenPicture.ts'

/**
 * The black boxes stand for what must stay out of the picture: six digits, a field for a code and
 * one for a password. The red box inside the closed details must not show either.
 */
const PAGE = `
  <p>The page below</p>
  <dialog data-covers style="position: fixed; inset: 0; width: 100%; height: 100%; max-width: none; max-height: none; margin: 0; border: 0; padding: 0; background: white">
    <div id="list" style="height: 200px; overflow: auto">
      <div style="position: sticky; top: 0; height: 40px; background: blue"></div>
      <div style="height: 300px; background: white"></div>
      <div style="height: 900px; background: lime"></div>
    </div>
    <span style="position: fixed; z-index: 2; left: 100px; top: 300px; width: 40px; height: 40px; background: red"></span>
    <div style="position: absolute; top: 260px; width: 80px">
      <div style="height: 20px; background: black">123456</div>
      <input autocomplete="one-time-code" style="display: block; width: 80px; height: 20px; border: 0; background: black">
      <input autocomplete="current-password" value="secret" style="display: block; width: 80px; height: 20px; border: 0; background: black">
    </div>
    <svg viewBox="0 0 9 9" style="position: absolute; left: 200px; top: 300px; width: 40px; height: 40px; color: blue">
      <path d="M0 0h9v9H0z" fill="currentColor" />
    </svg>
    <p style="position: absolute; left: 100px; top: 360px; width: 60px; margin: 0; font: 40px/40px monospace; color: red">█ █</p>
    <details style="position: absolute; left: 300px; top: 300px"><summary>▸</summary><p style="margin: 0; width: 60px; height: 60px; background: red"></p></details>
    <i style="position: absolute; left: 200px; top: 400px; width: 40px; height: 4px; background: blue; rotate: 90deg"></i>
  </dialog>`

/** The colour at each of these places of the picture. */
async function coloursOf(png: Uint8Array<ArrayBuffer>, places: readonly (readonly [x: number, y: number])[]) {
  const picture = await createImageBitmap(new Blob([png], { type: 'image/png' }))
  const canvas = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!
  canvas.drawImage(picture, 0, 0)
  // Places are given in pixels of the window, while the picture is drawn at half its size: [220,
  // 320] is read at 110, 160.
  const colours = places.map(([x, y]) => [...canvas.getImageData(x / 2, y / 2, 1, 1).data.slice(0, 3)].join())
  return { width: picture.width, height: picture.height, colours }
}

test('a picture has what stands still over an open page and its scrolled list, but no code, and is taken anew only after a change', async () => {
  const place = document.body.appendChild(document.createElement('div'))
  place.innerHTML = PAGE
  const screen = await browserScreenPicture.watch()
  onTestFinished(() => {
    screen.end()
    place.remove()
  })
  place.querySelector('dialog')?.showModal()
  const list = place.querySelector('#list')!
  // The lime part starts at 40 + 300 = 340 in the list, so now 60 above its upper edge: a look at
  // height 100 finds lime, while the sticky head stays blue at 20.
  list.scrollTop = 400
  // In the order of the colours expected below. [110, 420] lies on the second line of the wrapped
  // words. [220, 418] is blue only if the bar is turned: lying flat it ends at 404, upright it
  // reaches from 382 to 422.
  const places = [
    [20, 20],
    [20, 100],
    [120, 320],
    [40, 270],
    [40, 290],
    [40, 310],
    [220, 320],
    [110, 420],
    [220, 418],
    [340, 350],
  ] as const
  const [BLUE, LIME, RED, WHITE] = ['0,0,255', '0,255,0', '255,0,0', '255,255,255']
  // Scroll events come a little after the scroll itself, so waiting for false alone could end
  // before the scroll was noticed.
  await expect.poll(screen.isTouched).toBe(true)
  await expect.poll(screen.isTouched).toBe(false)
  expect(screen.hasChanged()).toBe(true)
  expect(await coloursOf((await screen.draw(0.5))!, places)).toEqual({
    width: Math.ceil(innerWidth / 2),
    height: Math.ceil(innerHeight / 2),
    colours: [BLUE, LIME, RED, WHITE, WHITE, WHITE, BLUE, RED, BLUE, WHITE],
  })
  // A finished picture settles the change; only the next scroll makes it true again.
  expect(screen.hasChanged()).toBe(false)
  list.scrollTop = 100
  await expect.poll(screen.isTouched).toBe(true)
  // While the list still counts as moving, draw gives undefined instead of a picture that is half
  // old.
  expect([screen.hasChanged(), await screen.draw(0.5)]).toEqual([true, undefined])
  await expect.poll(screen.isTouched).toBe(false)
  // Scrolled by 100, the height 100 shows what lies at 200 in the list, which is in the white part
  // from 40 to 340.
  expect((await coloursOf((await screen.draw(0.5))!, places)).colours.slice(0, 2)).toEqual([BLUE, WHITE])
})

test('a finger counts until it is lifted, also from a row that was taken away under it', async () => {
  const row = document.body.appendChild(document.createElement('p'))
  const screen = await browserScreenPicture.watch()
  onTestFinished(() => screen.end())
  // `touches` names the fingers that are still down, so an empty list at touchend means that the
  // last one was lifted.
  const touch = (type: string, touches: Touch[]) => row.dispatchEvent(new TouchEvent(type, { bubbles: true, touches }))
  touch('touchstart', [new Touch({ identifier: 1, target: row })])
  // Events of a row outside the document no longer bubble up to it, so a listener on the document
  // or window alone would miss the touchend, and the finger would count forever.
  row.remove()
  expect(screen.isTouched()).toBe(true)
  touch('touchend', [])
  expect(screen.isTouched()).toBe(false)
})
