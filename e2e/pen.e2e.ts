/*
 * Draws on a photo with raw touches, sends the drawing without a network, and kills the browser
 * before it can leave. After the next start the server must hold it once, as an answer to the
 * photo it was drawn on, and a second person must see it in the group.
 */
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const MANAGER = '9000000003'
const OWNER = '9000000001'

/** One finger along these points, as quick as a hand. */
async function stroke({ page }: Phone, ...points: [number, number][]) {
  // Touches are sent through the browser's own protocol, since a whole movement of a finger is
  // needed and not a tap. The first point comes twice, as the start and as the first move, and an
  // empty list at the end lifts the finger.
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: [number, number][]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y]) => ({ x, y })) })
  await touch('touchStart', points[0]!)
  for (const point of points) await touch('touchMove', point)
  await touch('touchEnd')
}

road(
  'what is drawn on a photo goes as an answer to it, also when the line was cut',
  async ({ phone, standIn, newPhone }) => {
    await phone.signIn(MANAGER)
    await phone.page.getByText('Balaji Wines Main Road').first().tap()
    await phone.tapInChat(phone.get('album-tile-1').last())
    await phone.get('v2-photo-viewer-pen').tap()
    await expect(phone.get('pen-toggle')).toBeEnabled()
    await phone.get('pen-tool-circle').tap()
    await stroke(phone, [120, 300], [180, 330], [240, 360])
    // The tap right after a quick stroke counts too.
    await phone.get('pen-tool-blur').tap()
    await expect(phone.get('pen-tool-blur')).toHaveAttribute('aria-pressed', 'true')
    await stroke(phone, [60, 480], [130, 480], [200, 480])
    await phone.get('pen-text').tap()
    await phone.get('pen-text-field').fill('Galat hai')
    await phone.get('pen-text-done').tap()

    // Going back asks what to do with the open text step or drawing; 'Keep' must leave it there to
    // be sent.
    await phone.page.goBack()
    await phone.page.getByText('Keep', { exact: true }).tap()
    await phone.offline()
    await phone.get('pen-caption').fill('Yeh figure dobara dekhiye')
    await phone.get('pen-send').tap()
    await expect(phone.get('v2-photo-viewer')).toBeHidden()
    await expect(phone.get('v2-chat-suchi').getByText('Yeh figure dobara dekhiye')).toBeVisible()
    // The drawing has to be stored by now. The network is not switched on again by hand: the
    // browser that starts next has it.
    await phone.killBrowser()
    await phone.open()

    const sent = async () => {
      const { chat } = await standIn.call('GET /standin/world')
      const { messages } = chat.find(({ profile }: { profile: string }) => profile === 'sales')
      return messages.filter(({ body }: { body: string }) => body === 'Yeh figure dobara dekhiye')
    }
    await expect.poll(async () => (await sent()).length).toBe(1)
    const [{ reply_to_id: answered, metadata }] = await sent()
    // The message answered and the source named in the metadata must be the same.
    expect(metadata).toMatchObject({ chat_intent: 'photo_markup', markup_source: { message_id: answered } })

    const owner = await newPhone()
    await owner.signIn(OWNER)
    await owner.page.getByText('Balaji Wines Main Road').first().tap()
    await expect(owner.page.getByText('Yeh figure dobara dekhiye')).toBeVisible()
  },
)
