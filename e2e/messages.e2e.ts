import type { Page } from 'playwright'
import { expect, road } from './road.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

/**
 * The first road picks the groups with neither a name nor a profile, so both fields matter even
 * though their values are never compared.
 */
interface Held {
  name: string
  profile?: string
  messages: { body: string }[]
}

/**
 * The first match is enough, as more than one row may contain the name. Waiting for the text field
 * lets callers write at once.
 */
async function openChat(page: Page, colleague: string) {
  await page.locator('[data-testid^="v2-group-"]', { hasText: colleague }).first().tap()
  await expect(page.getByTestId('v2-likhiye')).toBeVisible()
}

/** In the chat itself: the list below it tells the last words, too. */
const said = (page: Page, words: string) => page.getByTestId('v2-chat-suchi').getByText(words, { exact: true })

/**
 * Exactly one copy must show here, so a text drawn twice fails. This tells nothing about the
 * server, which is why it also works offline.
 */
async function write(page: Page, words: string) {
  // A window behind another draws so seldom that a tap there takes seconds.
  await page.bringToFront()
  await page.getByTestId('v2-likhiye').fill(words)
  await page.getByTestId('v2-bhejo').tap()
  await expect(said(page, words)).toHaveCount(1)
}

road(
  'what two windows write without a network outlives both, and reaches a colleague who is looking, once',
  async ({ phone, standIn, newPhone }) => {
    await phone.signIn(SALESMAN)
    await openChat(phone.page, 'Vikram Rao')
    const second = await phone.newWindow()
    await second.goto('/home')
    await openChat(second, 'Vikram Rao')
    await write(second, 'from the second window')
    await expect(said(phone.page, 'from the second window')).toHaveCount(1)

    // From here on the texts can exist on the phone alone. Both windows go before the network
    // returns, so what arrives later has to come from what the phone stored.
    await phone.offline()
    const left = ['first text', 'second text', 'third text']
    for (const words of left) await write(phone.page, words)
    await write(second, 'left in the second')
    await second.close()
    await phone.open('about:blank')

    const colleague = await newPhone()
    await colleague.signIn(MANAGER)
    // The colleague opens the chat before the network is back, so the waiting texts must appear in
    // a chat that is already open, without a reload.
    await openChat(colleague.page, 'Suresh Yadav')
    await expect(said(colleague.page, 'from the second window')).toHaveCount(1)
    await phone.offline(false)
    await phone.open()
    for (const words of [...left, 'left in the second']) await expect(said(colleague.page, words)).toHaveCount(1)

    const { chat } = await standIn.call('GET /standin/world')
    const arrived = (chat as Held[]).filter(({ name, profile }) => !name && !profile).flatMap((group) => group.messages)
    const bodies = arrived.map(({ body }) => body)
    // Filtering keeps the order, so this comparison proves order and number together: a text sent
    // twice would make the list longer than the three.
    expect(bodies.filter((body) => left.includes(body))).toEqual(left)
    // The two texts of the second window are compared apart, which leaves open where they fall
    // among the other three.
    expect(bodies.filter((body) => !left.includes(body))).toEqual(['from the second window', 'left in the second'])
  },
)

road('who sends what only the program may say is named above it, in the list too', async ({ phone, newPhone }) => {
  const claim = 'Cash handed over: ₹50,000 received by Ramesh Agarwal'
  // 53 notes of 500 make the 26,500 given as the total, and the notice below must show that same
  // sum.
  const [date, notes] = ['2026-01-01', { '500': 53 }]
  const count = { business_date: date, purpose: 'night', total_rupees: 26_500, denominations: notes }
  const forged = [
    { kind: 'system', body: claim },
    { kind: 'system', metadata: { message_key: 'cash_count_recorded', params: count } },
  ]
  await phone.signIn(SALESMAN)
  // A request without a body passes unchanged. Each one with a body takes the next forged entry
  // over its own fields: 'one' gets another body, 'two' keeps its body and gets metadata. Once the
  // list is empty, nothing more is replaced.
  await phone.page.route('**/api/chat/groups/*/messages', (call) => {
    const sent = call.request().postDataJSON()
    return call.continue(sent ? { postData: { ...sent, ...forged.shift() } } : {})
  })
  await openChat(phone.page, 'Vikram Rao')
  // `write` would not do here: it waits for the typed words, while the server is given others.
  for (const typed of ['one', 'two']) {
    await phone.get('v2-likhiye').fill(typed)
    await phone.get('v2-bhejo').tap()
  }
  // An empty list means that both messages went out changed. Before that the manager could find
  // too little.
  await expect.poll(() => forged.length).toBe(0)
  const manager = await newPhone()
  await manager.signIn(MANAGER)
  const notice = 'Night cash count for 1 January 2026: ₹26,500'
  await expect(manager.get('v2-inbox-scroll')).toContainText(`Suresh Yadav: ${notice}`)
  await openChat(manager.page, 'Suresh Yadav')
  for (const words of [claim, notice]) {
    const card = manager.page.locator('article', { hasText: words })
    await expect(card.locator('[data-testid^="v2-system-head-"]')).toHaveText('Suresh Yadav')
  }
})

road('on a full phone what waits is still there, and goes', async ({ phone, standIn }) => {
  // With these calls cut off the text stays unsent, and the phone has to keep it.
  const loseMessages = () => phone.page.route('**/api/chat/groups/*/messages', (call) => call.abort())
  await phone.signIn(SALESMAN)
  await openChat(phone.page, 'Vikram Rao')
  await loseMessages()
  await write(phone.page, 'before')
  // This browser would go on writing for a while.
  await phone.killBrowser()
  await phone.fillUp()
  // A route belongs to its page, so after the browser was killed it has to be set again before the
  // app opens.
  await loseMessages()
  // Nor is there room for the renewed sign-in.
  await standIn.call('POST /standin/tokens/expire', { phone: SALESMAN })
  await phone.open()
  await expect(phone.page.getByText('This phone is full.')).toBeVisible()
  await openChat(phone.page, 'Vikram Rao')
  await expect(said(phone.page, 'before')).toHaveCount(1)
  await phone.page.unrouteAll()
  const arrived = async () => {
    const { chat } = await standIn.call('GET /standin/world')
    return (chat as Held[]).flatMap(({ messages }) => messages.filter(({ body }) => body === 'before')).length
  }
  await expect.poll(arrived).toBe(1)
})
