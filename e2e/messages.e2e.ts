import type { Page } from 'playwright'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

/** Two browsers, one of them started twice, on a machine with much else to do. */
const TWO_PHONES = { timeout: 180_000 }

interface HeldGroup {
  id: string
  profile: string
  messages: { body: string; attachments: { name: string }[] }[]
}

/** The sales group of the first shop, and what has come into it since the start. */
async function salesGroup(standIn: StandIn): Promise<HeldGroup> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find(({ profile }: HeldGroup) => profile === 'sales')
}

async function openGroup(phone: Phone, standIn: StandIn, page = phone.page) {
  const { id } = await salesGroup(standIn)
  await page.goto(`/gallery.html?group=${id}#Chat`)
  await expect(rows(page).first()).toBeVisible({ timeout: 30_000 })
}

const rows = (page: Page) => page.getByTestId('chat-message')

async function write(page: Page, text: string, name?: string) {
  // A window behind another draws so seldom that a tap there takes seconds.
  await page.bringToFront()
  await page.getByTestId('chat-text').fill(text)
  const mimeType = name?.endsWith('pdf') ? 'application/pdf' : 'image/jpeg'
  const buffer = Buffer.from(name?.endsWith('pdf') ? '%PDF-1.4 bill' : [0xff, 0xd8, 0xff, 0xe0, 1, 2, 3])
  if (name) await page.getByTestId('chat-files').setInputFiles({ name, mimeType, buffer })
  await page.getByTestId('chat-send').tap()
  await expect(rows(page).filter({ hasText: text })).toHaveCount(1)
}

road(
  'what is written without a network survives the page, and arrives in order, once',
  TWO_PHONES,
  async ({ phone, standIn, newPhone }) => {
    await phone.signIn(MANAGER)
    await openGroup(phone, standIn)
    await expect(rows(phone.page)).toHaveCount(50)
    await phone.offline()
    const texts = ['first text', 'second text', 'third text', 'a photo', 'a bill']
    for (const text of texts.slice(0, 3)) await write(phone.page, text)
    await write(phone.page, 'a photo', 'page.jpg')
    await write(phone.page, 'a bill', 'bill.pdf')

    await phone.open('about:blank')
    await phone.offline(false)
    // The page itself comes from the server, which then falls silent.
    await phone.page.route('**/api/**', (call) => call.abort())
    await openGroup(phone, standIn)
    await expect(rows(phone.page)).toHaveCount(55, { timeout: 30_000 })
    expect((await salesGroup(standIn)).messages).toEqual([])

    const colleague = await newPhone()
    await colleague.signIn(SALESMAN)
    await openGroup(colleague, standIn)
    await expect(colleague.get('chat-state')).toContainText('live,')
    await phone.page.unroute('**/api/**')
    for (const text of texts) await expect(rows(colleague.page).filter({ hasText: text })).toHaveCount(1)
    const { messages } = await salesGroup(standIn)
    expect(messages.map(({ body, attachments }) => [body, ...attachments.map(({ name }) => name)])).toEqual([
      ['first text'],
      ['second text'],
      ['third text'],
      ['a photo', 'page.jpg'],
      ['a bill', 'bill.pdf'],
    ])
    for (const text of texts) await expect(rows(phone.page).filter({ hasText: text })).toHaveCount(1)
  },
)

road(
  'a second window sends for itself, and its messages outlive both windows',
  TWO_PHONES,
  async ({ phone, standIn }) => {
    await phone.signIn(MANAGER)
    await openGroup(phone, standIn)
    const second = await phone.newWindow()
    await openGroup(phone, standIn, second)
    await write(second, 'from the second window')
    await expect(rows(phone.page).filter({ hasText: 'from the second window' })).toHaveCount(1)
    await phone.offline()
    await write(phone.page, 'left in the first')
    await write(second, 'left in the second')
    await second.close()
    await phone.open('about:blank')
    await phone.offline(false)
    await openGroup(phone, standIn)
    await expect
      .poll(async () => (await salesGroup(standIn)).messages.map(({ body }) => body).sort())
      .toEqual(['from the second window', 'left in the first', 'left in the second'])
  },
)
