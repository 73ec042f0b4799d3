import type { Phone } from '../Phone.ts'
import { expect, patient, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const SALESMAN = '9000000006'

async function askForHelp(phone: Phone, standIn: StandIn) {
  await phone.signIn(SALESMAN)
  await phone.open('/gallery.html?phone#LiveHelp.older')
  await phone.get('open-help').tap()
  await phone.get('support-start').tap()
  await expect(phone.get('support-status')).toContainText('Waiting for an agent…')
  return {
    agent: (what: string, more = {}) => standIn.call('POST /standin/agent', { phone: SALESMAN, do: what, ...more }),
    session: async () => (await standIn.call('GET /standin/world')).support_sessions.at(-1),
    write: async (text: string) => {
      await phone.get('support-text').fill(text)
      await phone.get('support-text').press('Enter')
    },
  }
}

road('support sees the app and points, presses nothing, and is gone at a word', async ({ phone, standIn }) => {
  const { page } = phone
  const { agent, session, write } = await askForHelp(phone, standIn)
  const frames = async () => (await session()).frames
  await write('Last night’s sale is gone')
  await agent('join')
  await agent('chat', { text: 'Let me see', attach: 'photo' })
  await expect(phone.get('support-status')).toContainText('Neha')
  await expect(phone.get('support-chat').locator('img')).toBeVisible()
  await expect(phone.get('support-control')).toBeDisabled()
  // The agent has joined and chatted, yet no frame was sent: joining alone shows him nothing.
  expect(await session()).toMatchObject({ frames: 0, lines: [{ text: 'Last night’s sale is gone' }, {}] })

  await phone.get('support-screen').tap()
  await expect.poll(frames).toBeGreaterThan(1)
  await agent('request')
  await phone.get('support-deny').tap()
  await expect(phone.get('support-control')).not.toBeChecked()
  await agent('request')
  await phone.get('support-allow').tap()
  await expect(phone.get('support-control')).toBeChecked()
  await agent('back')

  const calls = phone.get('open-calls')
  await expect(phone.get('support-live')).toHaveCount(0)
  const { x, y, width, height } = (await calls.boundingBox())!
  // The agent points in shares of the screen, not in pixels. A button whose middle is at x 195
  // gives 195 / 390 = 0.5, so the divisors must match the phone's viewport.
  await agent('tap', { x: (x + width / 2) / 390, y: (y + height / 2) / 844 })
  const ring = phone.get('support-pointer')
  await expect(ring).toBeVisible()
  await expect(ring).toHaveCount(0)
  // Checked once the ring has gone again: the agent pointed at the button, and still it opened
  // nothing.
  await expect(page.locator('dialog[open]')).toHaveCount(0)
  await agent('tap', { x: (x + width / 2) / 390, y: (y + height / 2) / 844 })
  await expect(ring).toBeVisible()
  // The user's own tap on the same spot goes through, just after the ring has appeared over it.
  await calls.tap()
  const row = page.getByText('Vikram Rao')
  await row.waitFor()
  // Half the height leaves the list something to scroll; the swipe then runs from 336 px up to 126
  // px.
  await page.setViewportSize({ width: 390, height: 420 })
  const top = async () => (await row.boundingBox())?.y
  const before = await top()
  // While the page is still filling there is nothing that could move.
  await expect(async () => {
    await agent('swipe', { y1: 0.8, y2: 0.3 })
    await expect.poll(top, { timeout: patient(2000) }).not.toBe(before)
  }).toPass()

  await phone.get('support-stop').tap()
  await phone.get('support-stop-no').waitFor()
  // He can't keep the user from stopping him.
  await agent('back')
  await agent('tap', { x: 0.5, y: 0.5 })
  await expect(ring).toBeVisible()
  await phone.get('support-stop-no').tap()
  const seen = await frames()
  // A No leaves the sharing on, so the count must pass the value read after it.
  await expect.poll(frames).toBeGreaterThan(seen)
  await phone.get('support-stop').tap()
  await phone.get('support-stop-yes').tap()
  await expect(phone.get('support-sharing')).toHaveCount(0)
  expect((await session()).is_open).toBe(false)
})

road('lines without a network arrive later, and the next user is seen by nobody', async ({ phone, standIn }) => {
  const { session, write } = await askForHelp(phone, standIn)
  await phone.get('support-screen').tap()
  await expect.poll(async () => (await session()).frames).toBeGreaterThan(0)
  await phone.offline()
  await standIn.call('POST /standin/sockets/close')
  await expect(phone.get('support-reconnecting')).toHaveText('Reconnecting…')
  await write('First')
  await write('Second')
  await expect(phone.page.getByText('Not sent')).toHaveCount(2)
  await phone.offline(false)
  await expect(phone.page.getByText('Not sent')).toHaveCount(0)
  // Exact equality: a line sent twice, or the two swapped, would fail.
  expect((await session()).lines.map(({ text }: { text: string }) => text)).toEqual(['First', 'Second'])

  await phone.signOutElsewhere()
  await expect.poll(async () => (await session()).is_open).toBe(false)
  await expect(phone.get('support-sharing')).toHaveCount(0)
})
