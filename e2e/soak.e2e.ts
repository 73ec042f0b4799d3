import type { Page } from 'playwright'
import { drawRegisterPage } from '../backend/media/drawRegisterPage.ts'
import type { Phone } from './Phone.ts'
import { expect, patient, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

/** `SOAK=30 SEED=7` walks for half an hour, one seed after the other from 7 on. */
const MINUTES = Number(process.env.SOAK ?? 0)
const FIRST_SEED = Number(process.env.SEED ?? 1)
/**
 * Without `SOAK` there is one short walk of 9 steps; with it, walks of 60.
 */
const STEPS = MINUTES ? 60 : 9
const SALESMAN = '9000000006'

interface Held {
  messages: { body: string; client_msg_id: string; sender_id: string; attachments: object[] }[]
}

/** The same numbers for the same seed (Mulberry32). */
function dice(seed: number) {
  let state = seed
  const next = () => {
    // `| 0` keeps the state a 32-bit integer. The `>>> 0` below makes the result unsigned, so that
    // the quotient lies from 0 to just under 1.
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  return {
    // `most` itself is never drawn: `upTo(3)` gives 0, 1 or 2.
    upTo: (most: number) => Math.floor(next() * most),
    pick: <T>(list: readonly T[]) => list[Math.floor(next() * list.length)]!,
  }
}

/** One phone whose user writes and photographs, whatever becomes of the line, the server and the browser. */
class Writer {
  /** What has been seen in the chat, window by window: from then on it may not be lost. */
  readonly written: { window: number; body: string; photos: number }[] = []
  kills = 0
  /**
   * Counts windows ever opened, not those open now. A second window that is closed and opened
   * again becomes number 3, with an order of its own.
   */
  private windows = 1
  /**
   * While it is set, writing goes here instead of to the phone's first page.
   */
  private second: Page | undefined
  private readonly phone: Phone
  private readonly photo: Buffer

  constructor(phone: Phone, photo: Buffer) {
    this.phone = phone
    this.photo = photo
  }

  /**
   * The default is read at each call, so after a kill this takes the page the phone has by then.
   */
  async begin(page = this.phone.page) {
    await page.goto('/')
    await page.locator('[data-testid^="v2-group-"]', { hasText: 'Vikram Rao' }).first().tap()
    await expect(page.getByTestId('v2-likhiye')).toBeVisible()
  }

  async text() {
    const page = this.second ?? this.phone.page
    const body = this.nextName('text')
    await page.bringToFront()
    await page.getByTestId('v2-likhiye').fill(body)
    await page.getByTestId('v2-bhejo').tap()
    await this.seen(page, body, 0)
  }

  async album() {
    const page = this.second ?? this.phone.page
    const body = this.nextName('photo')
    await page.bringToFront()
    await page.getByTestId('v2-photo').tap()
    // Listening starts before the tap, or the event could pass unheard. Awaiting it here would
    // block, as the tap is what causes it.
    const chooser = page.waitForEvent('filechooser')
    await page.getByTestId('v2-srot-gallery').tap()
    await (await chooser).setFiles({ name: 'page.jpg', mimeType: 'image/jpeg', buffer: this.photo })
    await page.getByTestId('preview-caption').fill(body)
    await page.getByTestId('preview-bhejo').tap()
    await this.seen(page, body, 1)
  }

  async kill() {
    this.kills++
    // The killed browser takes the second window with it; writing must not go on in a dead page.
    this.second = undefined
    await this.phone.killBrowser()
    await this.begin()
  }

  async otherWindow() {
    if (this.second) {
      await this.second.close()
      this.second = undefined
    } else {
      this.second = await this.phone.newWindow()
      this.windows++
      await this.begin(this.second)
    }
  }

  /**
   * The running number makes each body unique, such as `photo 3.` for the third message. `arrived`
   * knows the messages by this form, so the two have to change together.
   */
  private nextName = (what: string) => `${what} ${this.written.length + 1}.`

  private async seen(page: Page, body: string, photos: number) {
    // Waits for exactly one copy in the chat. Only then does the message count as written and have
    // to arrive.
    await expect(page.getByTestId('v2-chat-suchi').getByText(body, { exact: true })).toHaveCount(1)
    this.written.push({ window: this.second ? this.windows : 1, body, photos })
  }
}

async function walk(seed: number, phone: Phone, standIn: StandIn) {
  const { upTo, pick } = dice(seed)
  const writer = new Writer(phone, Buffer.from(await drawRegisterPage('A page', { longSide: 900 }).bytes()))
  const writes = { path: '/api/chat/groups', method: 'POST' }
  const arrived = async () => {
    const { chat } = await standIn.call('GET /standin/world')
    const messages = (chat as Held[]).flatMap(({ messages }) => messages)
    return messages.filter(({ body }) => /^(text|photo) \d+\.$/.test(body))
  }
  // Lets the first expiry through with nothing arrived, as 0 is not below -2 + 2. After one at 4
  // messages, the next has to wait for 6.
  let seenAtExpiry = -2
  // Strikes the next one to three writes; reading the chat stays untouched.
  const fail = (more: object) => standIn.call('POST /standin/fail', { ...writes, times: 1 + upTo(3), ...more })
  const steps = {
    text: () => writer.text(),
    texts: async () => {
      for (let left = 2 + upTo(3); left > 0; left--) await writer.text()
    },
    album: () => writer.album(),
    refused: () => fail({ status: 503 }),
    // The server has the message and the phone doesn't know, so this is where sending again could
    // make two of one.
    answerLost: () => fail({ cut: true }),
    tokenOld: async () => {
      const { length } = await arrived()
      // A token that ends before its first use is the end of the session.
      if (length < seenAtExpiry + 2) return
      seenAtExpiry = length
      await standIn.call('POST /standin/tokens/expire', { phone: SALESMAN })
    },
    offline: () => phone.offline(),
    online: () => phone.offline(false),
    kill: () => writer.kill(),
    otherWindow: () => writer.otherWindow(),
  }
  const names = Object.keys(steps) as (keyof typeof steps)[]
  const walked: string[] = []
  await phone.signIn(SALESMAN)
  // Waits until a service worker is active. `void` drops the registration, which can't be handed
  // over from the page.
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await writer.begin()
  try {
    for (let step = 0; step < STEPS; step++) {
      // `text` and `texts` are in the list twice, so each has 2 chances in 12 and any other step
      // 1.
      const name = pick(['text', 'texts', ...names] as const)
      // Noted before it is done, so that the error also names the step that failed.
      walked.push(name)
      await steps[name]()
    }
    await phone.offline(false)
    const sorted = (bodies: string[]) => [...bodies].sort()
    const all = writer.written.map(({ body }) => body)
    const bodies = async () => (await arrived()).map(({ body }) => body)
    const inTheEnd = async () => {
      const now = await bodies()
      // What was to fail, and hasn't yet, would cost minutes of pauses. With a new line it tries at once.
      if (now.length < all.length) await phone.offline()
      await phone.offline(false)
      return sorted(now)
    }
    // Sorted on both sides, so order doesn't matter yet, but a message that came twice makes the
    // list too long and fails.
    await expect.poll(inTheEnd, { timeout: patient(180_000), intervals: [1000, 5000] }).toEqual(sorted(all))
    // Each window keeps its own order: what the other one holds back, it can't know.
    const order = await bodies()
    // If window 1 wrote 1 and 3 and window 2 wrote 2, an arrival as 2, 1, 3 is right and 3, 1, 2
    // is wrong.
    for (const window of new Set(writer.written.map((one) => one.window))) {
      const own = writer.written.filter((one) => one.window === window).map(({ body }) => body)
      expect(order.filter((body) => own.includes(body))).toEqual(own)
    }
    const photos = (await arrived()).map(({ body, attachments }) => [body, attachments.length])
    expect(Object.fromEntries(photos)).toEqual(Object.fromEntries(writer.written.map((one) => [one.body, one.photos])))
  } catch (error) {
    await phone.screenshot(`soak-${seed}`)
    throw new Error(`Seed ${seed}: ${walked.join(', ')}`, { cause: error })
  }
  return { seed, written: writer.written.length, kills: writer.kills }
}

road(
  'whatever dies, fails or is lost on the way: each message arrives once, in the order of writing',
  { timeout: (MINUTES + 10) * 60_000 },
  async ({ standIn, newPhone }) => {
    const end = Date.now() + MINUTES * 60_000
    // No condition here: the loop ends by the `return` below. Without `SOAK` the end is reached at
    // once, which makes it one walk.
    for (let seed = FIRST_SEED; ; seed++) {
      await standIn.call('POST /standin/reset')
      const phone = await newPhone()
      const walked = await walk(seed, phone, standIn)
      await phone.switchOff()
      if (MINUTES) console.log(walked)
      if (Date.now() >= end) return
    }
  },
)
