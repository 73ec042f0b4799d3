/*
 * Gives a shop two questions, each on its own large photo, and opens them on a phone. It first
 * measures the steps between the photos at full speed, then slows the phone and measures a finger
 * that drags the answer sheet. The questions have to be posted before the phone opens their page.
 */
import type { Phone } from '../e2e/Phone.ts'
import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const BOUND_MS = 50

/** Questions on two pages of 12 megapixels. */
export default async function dayQueries(bench: Bench): Promise<void> {
  const { standIn } = bench
  const [shop] = (await standIn.call('GET /standin/world')).shops
  const photos = [1, 2].map(() => standIn.call('POST /standin/media', { scene: 'large' }))
  // Promise.all keeps the order, so place 0 becomes q0 on photo 1, and place 1 becomes q1 on photo
  // 2.
  const questions = (await Promise.all(photos)).map(({ url }, place) => ({
    key: `q${place}`,
    photo: place + 1,
    row: 3,
    category: 'goods',
    text: 'Is the sale right?',
    options: ['Yes', 'No'],
    photo_url: url,
    box: { x: 0.6, y: 0.2, w: 0.1, h: 0.04 },
  }))
  await standIn.call('POST /standin/questions', { shop_id: shop.id, questions })

  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.get('v2-tab-1').tap()
  await phone.get('sawaal-pravesh').tap()
  await phone.page.locator('[data-testid^="sawaal-din-"]').first().tap()
  await phone.get('sawaal-ek-ek').tap()
  await phone.get('sawaal-dabba').waitFor()
  const next = await longestFrame(phone, async () => {
    // On, back and on again: with two questions, each step changes the photo.
    for (const step of ['sawaal-agla', 'sawaal-pichhla', 'sawaal-agla']) {
      await phone.get(step).tap()
      await phone.get('sawaal-dabba').waitFor()
    }
  })
  bench.figure({ what: 'To a question on another photo, the longest frame', value: next, unit: 'ms', atMost: BOUND_MS })

  const slowed = 4
  await phone.slowDown(slowed)
  const dragged = await longestFrame(phone, () => drag(phone))
  const what = 'The answer sheet dragged over the photo, the longest frame'
  bench.figure({ what, value: dragged, unit: 'ms', atMost: BOUND_MS, slowed })
}

/** A finger that pulls the sheet down and up again. */
async function drag(phone: Phone): Promise<void> {
  // Raw touch events go through the browser's protocol, which allows a finger to stay down over
  // many moves.
  const browser = await phone.page.context().newCDPSession(phone.page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 150, y }] })
  const { y } = (await phone.get('sawaal-text').boundingBox())!
  await touch('touchStart', y)
  // Half a sine wave: step 0 is at y, step 40 at y + 200, step 80 back at y. It moves fastest at
  // both ends and slows down at the turn.
  for (let step = 0; step <= 80; step++) await touch('touchMove', y + 200 * Math.sin((step / 80) * Math.PI))
  await touch('touchEnd')
}
