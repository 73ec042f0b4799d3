/*
 * Walks a phone through closing yesterday's sale and money, from the sales chat to the finance
 * report, and checks the taps, the writes sent and what the server holds afterwards. As a rule a
 * second phone first readies the sheet, and often the night's declaration, through the API. Then
 * the steps run in a fixed order: `closeSale`, the night's form, a photo with the desk's questions
 * where the server wants proof, and `closeMoney`. Each step starts from the question or page that
 * the one before it leaves open. The function made by `tapper` is handed from step to step and
 * carries the tap count. Tests that alter `DaySources` get a server of their own from
 * `withSources`.
 */
import { onTestFinished } from 'vitest'
import { CashBook } from '../backend/cash/CashBook.ts'
import { DaySources } from '../backend/corrections/DaySources.ts'
import { People } from '../backend/people/People.ts'
import { serveWorld } from '../backend/server.ts'
import { testPhone } from '../backend/testPhone.ts'
import type { World } from '../backend/World.ts'
import { APP_FOLDER } from './builtApp.ts'
import { Desk } from './Desk.ts'
import { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
/**
 * A flat 24 hours is enough to step back one day, because Asia/Kolkata has no daylight saving
 * time. At 20:00 UTC on 9 May it is already 01:30 on 10 May there, so `yesterday` gives 9 May,
 * written as year-month-day by the en-CA locale.
 */
const DAY_MS = 86_400_000

/** As the shops count days. */
const yesterday = () => new Date(Date.now() - DAY_MS).toLocaleDateString('en-CA', { timeZone: 'Asia/Kolkata' })

/** Somebody with another phone, whose taps don't matter here. */
async function elsewhere(standIn: Pick<StandIn, 'url'>, number: string) {
  const there = ({ url, method, headers, body }: Request) =>
    fetch(url.replace('http://localhost', standIn.url), { method, headers, body, duplex: 'half' } as RequestInit)
  // The cast hides that this world has nothing but `fetch`. Whatever else `testPhone` read from it
  // would be undefined at run time.
  const phone = testPhone({ fetch: there } as World, 'dev_9_9')
  await phone.signIn(number)
  return phone
}

type StandInLike = Pick<StandIn, 'url'>

/**
 * The few fields that are read from the sheet. The place of an entry in `lines` matters, because
 * the item ids are built from it.
 */
interface Sheet {
  readonly id: string
  readonly shopId: string
  readonly lines: readonly { readonly qty: number }[]
}

/** Nothing is left to look at in yesterday's sheet. */
async function checkSheet(standIn: Pick<StandIn, 'url'>) {
  const world = await (await fetch(`${standIn.url}/standin/world`)).json()
  // The first sheet of the world is taken without looking at its date, so the world's data must
  // keep yesterday's sheet in front.
  const { id, shopId, lines }: Sheet = world.daily_sales[0]
  const { id: group } = world.chat.find(({ profile }: { profile?: string }) => profile === 'sales')
  const manager = await elsewhere(standIn, MANAGER)
  for (const [at, { qty }] of lines.entries()) {
    // Each line gets its own quantity back, so it counts as looked at while the figures stay the
    // same. `entries()` counts from 0 and the item ids from 1: the first line of sheet `s` is
    // `s-1`.
    await manager.call(`PATCH /api/sales/daily-records/${id}/items/${id}-${at + 1}`, { quantity: qty })
  }
  // `about` names the shop and day for the posts that `prepare` makes, so that the count and the
  // declaration belong to the same night.
  return { manager, group, about: { shop_id: shopId, business_date: yesterday() } }
}

/** The chat tells what the night has brought, too. */
async function prepare(standIn: Pick<StandIn, 'url'>): Promise<void> {
  const { manager, group, about } = await checkSheet(standIn)
  // 40 notes of 500 make ₹20,000, the same sum that is declared below as `20_000_00` paise.
  // Changing one without the other would make the count and the declaration disagree.
  const count = { client_count_id: 'count', purpose: 'night', denominations: { 500: 40 } }
  await manager.call(`POST /api/chat/groups/${group}/cash-counts`, { ...about, ...count })
  // Amounts here are in paise, so `60_00` is ₹60. The night's form later sends rupees, which is
  // why the first test expects 60 for both UPI and expenses.
  await manager.call(`POST /api/chat/groups/${group}/daily-declarations`, {
    ...about,
    client_declaration_id: 'report',
    cash_received_paise: 20_000_00,
    digital: [{ provider: 'upi', amount_paise: 60_00 }],
    digital_total_paise: 60_00,
    expenses: [{ purpose: 'Chai', payment_method: 'cash', amount_paise: 60_00 }],
    handed_over_paise: 0,
    cash_count_receipt_id: null,
    note: null,
    expected_version: null,
  })
}

/** A server that asks for such photos of a night's figures, and a phone. */
async function withSources(change: (sources: DaySources) => void, prepareWith: (of: StandInLike) => unknown = prepare) {
  const served = await serveWorld({ folder: APP_FOLDER })
  const phone = await Phone.switchOn(served, { keepsApp: false })
  // The phone goes off before the server closes, so the page doesn't run into a server that has
  // gone. Uncaught errors are compared last, which takes in those raised while switching off.
  onTestFinished(async () => {
    await phone.switchOff()
    await served.close()
    expect(phone.uncaught).toEqual([])
  })
  // The change is made before any data is prepared and before the manager signs in, so no step of
  // the test meets the unchanged rules.
  change(served.world.get(DaySources))
  await prepareWith(served)
  await phone.signIn(MANAGER)
  return { ...served, phone }
}

/** None at all. */
const withoutProofs = () =>
  withSources((sources) => {
    // With each figure taken as proven, the close needs no photo and no answers in the chat. That
    // is what brings the way down from 24 taps to 18.
    sources.hasProof = () => true
  })

/** What was written to the server of this close, each with its last word and its body. */
function writesOf(phone: Phone): string[] {
  // The array is returned at once and filled by the listener later. So this must be called before
  // the first tap that matters, and read after the last.
  const writes: string[] = []
  phone.page.on('request', (request) => {
    const path = new URL(request.url()).pathname
    // Reads are left out, and so are writes elsewhere, such as chat messages. What remains can be
    // compared as one exact list.
    if (request.method() === 'GET' || !/smart-sale|day-close/.test(path)) return
    const figure = /(cash|upi|expense)_total/.exec(path)?.[0]
    const tag = request.headers()['if-match'] ? 'If-Match' : undefined
    // Parts that are missing are dropped. A post to a path ending in `enroll` with an `if-match`
    // header becomes `enroll If-Match {"expected_pages":3}`; one without a body ends after the
    // tag.
    writes.push([path.split('/').at(-1), figure, tag, request.postData()].filter(Boolean).join(' '))
  })
  return writes
}

/**
 * These three lists follow the questions one to one: four writes for the confirmations in
 * `closeSale`, two for its payment part, three for `closeMoney`. As they are compared with
 * `toEqual`, a write that is repeated, missing or out of order fails the test.
 */
const OF_SALE = ['enroll If-Match {"expected_pages":3}', 'seal If-Match', 'execute If-Match', 'close If-Match']
const OF_PAYMENT = ['finance-enrollment If-Match', 'settle-payment If-Match']
const OF_MONEY = ['enroll-sources If-Match', 'close If-Match', 'finance-report If-Match']

/** Taps what stands on top, and counts. Slow hands tap twice, and mean it once. */
function tapper(phone: Phone, isTwice = false) {
  const tap = async (testId: string) => {
    // Counted once for each call, also when two touches follow, since a double tap is meant as one
    // step.
    tap.count += 1
    const button = phone.get(testId).last()
    // The box is a toggle: a second tap would take the tick away again, so even slow hands tap it
    // once.
    const isBox = testId === 'night-cash-counted'
    if (!isTwice || isBox) return button.tap()
    // Raw touches on the touchscreen don't wait for anything. The trial run waits until the button
    // can be tapped, without tapping it, and only then is its place measured.
    await button.tap({ trial: true })
    const { x, y, width, height } = (await button.boundingBox())!
    // The second touch lands on the same spot 150 ms after the first, whatever stands there by
    // then. This shows whether a question that has just opened gets answered by mistake.
    for (const pause of [150, 0]) {
      await phone.page.touchscreen.tap(x + width / 2, y + height / 2)
      await phone.page.waitForTimeout(pause)
    }
  }
  // The count lives on the function itself, so helpers that tap by other means can add to it and a
  // test can read it at the end.
  tap.count = 0
  return tap
}

/** The question that is asked now. */
const question = (phone: Phone) => phone.page.locator('dialog[open]').last()

/** From the open chat to the night's form. */
async function closeSale(phone: Phone, tap: ReturnType<typeof tapper>): Promise<void> {
  // Costs 10 taps: three to get to the pages, four confirmations, one to load the payment and two
  // to confirm it.
  await tap('group-guarded-close')
  await tap(`close-day-${yesterday()}`)
  await tap('close-pages-3')
  for (const [title, figure] of [
    ['Take these pages', '3 pages'],
    ['Lock the pages', '3 pages'],
    ['Record the sale', '₹'],
    ['Close sales', '₹'],
  ] as const) {
    // Title and figure are checked before the yes, because each of these questions has the same
    // button. Without the check a question that came twice or in the wrong order would be
    // confirmed unseen.
    await expect(question(phone)).toContainText(title)
    await expect(question(phone)).toContainText(figure)
    await tap('close-yes')
  }
  await tap('sale-finance-load')
  for (const words of ['taken over', 'The cash goes into the books']) {
    await expect(question(phone)).toContainText(words)
    await tap('finance-yes')
  }
}

async function writeNight(tap: ReturnType<typeof tapper>): Promise<void> {
  // Needs a declaration in the chat, as `prepare` makes it: the first tap takes its figures over
  // into the form. The box has to be ticked before the form is submitted.
  for (const testId of ['night-take-told', 'night-cash-counted', 'night-submit', 'night-confirm']) await tap(testId)
}

/** Answers the desk in the chat, one figure after the other. */
async function answerDesk(phone: Phone, tap: ReturnType<typeof tapper>, ...amounts: readonly string[]): Promise<void> {
  for (const amount of amounts) {
    // The message box must already quote the desk's question and have the focus, or the amount
    // could go out without belonging to a question. Typing isn't counted, so each amount costs two
    // taps: send and confirm.
    await expect(phone.get('v2-reply-quote')).toBeVisible()
    await expect(phone.get('v2-likhiye')).toBeFocused()
    await phone.get('v2-likhiye').fill(amount)
    await tap('v2-bhejo')
    await expect(phone.get('day-source-human-answer')).toContainText(amount)
    await tap('day-source-confirm')
  }
}

async function chooseSlip(phone: Phone, tap: ReturnType<typeof tapper>): Promise<void> {
  // Found by the start of its test id, which `tap` can't do, so the tap is counted by hand.
  tap.count += 1
  await phone.page.locator('[data-testid^="close-source-photo-"]').last().tap()
}

/** `before`: what is asked about the expenses before the day is closed. */
async function closeMoney(phone: Phone, tap: ReturnType<typeof tapper>, ...before: readonly string[]): Promise<void> {
  for (const title of ['Confirm the amounts', 'Close the day', 'Create separate finance report']) {
    // What is given in `before` is tapped after the amounts are confirmed and before the question
    // about closing the day is looked for. With nothing given, this costs three taps.
    if (title === 'Close the day') for (const testId of before) await tap(testId)
    await expect(question(phone)).toContainText(title)
    await tap('close-yes')
  }
  // A bare sum would pass for the sale, which has what was sold on credit, too.
  await expect(phone.get('close-all-closed')).toContainText(/^Sale and money of .* closed₹[\d,.]+ cash₹[\d,.]+ UPI$/)
}

road('a manager closes yesterday in 24 taps, each write confirmed and sent once', async ({ phone, standIn }) => {
  await prepare(standIn)
  await phone.signIn(MANAGER)
  await phone.openSales()
  const tap = tapper(phone)
  const writes = writesOf(phone)
  await closeSale(phone, tap)
  await writeNight(tap)
  await chooseSlip(phone, tap)
  for (const figure of ['Cash total', 'UPI total', 'Expense total']) await expect(question(phone)).toContainText(figure)
  await tap('day-source-publish')
  // Three questions are published but two are answered in the chat, for cash and for expenses.
  // That is why the list of writes below has three `publish-question` and two `confirm` entries.
  await answerDesk(phone, tap, '20000', '60')
  await tap('day-source-not-from-cash')
  await closeMoney(phone, tap)
  // 10 for the sale, 4 for the night's form, 1 for the photo, 1 to publish, 4 for two answers, 1
  // for the expenses and 3 for the money make 24.
  expect(tap.count).toBe(24)
  const night = '{"denominations":{"500":40},"upi":{"UPI · Vikram Rao":60},"expenses":{"Expenses · Vikram Rao":60}}'
  expect(writes).toEqual([
    ...OF_SALE,
    ...OF_PAYMENT,
    expect.stringContaining(`"form_values":${night}`),
    ...['cash', 'upi', 'expense'].map((figure) => `publish-question ${figure}_total If-Match`),
    'confirm If-Match',
    'confirm If-Match',
    ...OF_MONEY,
  ])
  await tap('close-pdf')
  await expect(phone.page.getByText('finance-only.pdf')).toBeVisible()
  await phone.page.goBack()
  await phone.page.goBack()
  await expect(phone.get('v2-likhiye')).toBeVisible()
})

/** Counts the notes and writes down what else the night has brought, each field a tap. */
async function typeNight(phone: Phone, tap: ReturnType<typeof tapper>, fields: Readonly<Record<string, string>>) {
  // Four of each note make 4 × (500 + 200 + 100 + 50 + 20) = ₹3,480, the cash total that the tests
  // then answer to the desk. `fill` goes past the tapper, so the five notes and the other fields
  // are added to the count below.
  for (const note of [500, 200, 100, 50, 20]) await phone.get(`night-note-${note}`).fill('4')
  for (const [field, text] of Object.entries(fields)) await phone.get(`night-${field}`).fill(text)
  tap.count += 5 + Object.keys(fields).length
}

road('an evening that nobody has reported closes in 34 taps, and what it has cost leaves the cash', async () => {
  // With `checkSheet` in place of `prepare`, the chat holds no count and no declaration, and the
  // figures have to be typed.
  const { phone, world } = await withSources(() => {}, checkSheet)
  await phone.openSales()
  const tap = tapper(phone)
  await closeSale(phone, tap)
  await typeNight(phone, tap, { 'upi-amount-0': '900', 'expenses-label-0': 'Transport', 'expenses-amount-0': '200' })
  for (const testId of ['night-cash-counted', 'night-submit', 'night-confirm']) await tap(testId)
  await chooseSlip(phone, tap)
  await tap('day-source-publish')
  // The second answer is the ₹200 of expenses; the ₹900 of UPI isn't asked about in the chat.
  await answerDesk(phone, tap, '3480', '200')
  const held = () => world.get(CashBook).balance(world.get(People).known(MANAGER))
  // Read after the sale's cash has gone into the books, so the difference at the end shows just
  // the expense: ₹200.
  const before = held()
  await tap('day-source-record-cash-expense')
  for (const step of ['category-transport', 'cash', 'consume']) await tap(`source-expense-${step}`)
  await closeMoney(phone, tap)
  expect({ taps: tap.count, spent: before - held() }).toEqual({ taps: 34, spent: 200 })
})

road.each([
  ['takes 27 taps', false, 27],
  // The photo once more, one figure goes to the desk, the other is asked about in the chat.
  ['can be closed, too, where the server wants a photo of ₹0', true, 31],
])('an evening without UPI and expenses %s', async (_, asksAboutZero, taps) => {
  const { phone } = await withSources((sources) => Object.assign(sources, { asksAboutZero }), checkSheet)
  await phone.openSales()
  const tap = tapper(phone)
  await closeSale(phone, tap)
  await typeNight(phone, tap, {})
  for (const testId of ['none-upi', 'none-expenses', 'cash-counted', 'submit', 'confirm']) await tap(`night-${testId}`)
  await chooseSlip(phone, tap)
  await tap('day-source-publish')
  await answerDesk(phone, tap, '3480')
  // The second round costs four more taps: photo, publish, send and confirm. So 27 becomes 31.
  if (asksAboutZero) {
    await chooseSlip(phone, tap)
    await tap('day-source-publish')
    await answerDesk(phone, tap, '0')
  }
  await closeMoney(phone, tap)
  expect(tap.count).toBe(taps)
})

road(
  'a mistyped total is told, and a colleague reads who can go on, and then that the day is closed',
  async ({ phone, newPhone, standIn }) => {
    await prepare(standIn)
    await phone.signIn(MANAGER)
    await phone.openSales()
    const tap = tapper(phone)
    await closeSale(phone, tap)
    await writeNight(tap)
    const photo = phone.page.locator('[data-testid^="close-source-photo-"]').last()
    // The photo is offered once the night's form is through. Waiting for it makes sure that the
    // owner comes second and finds a form written by somebody else.
    await photo.waitFor()

    const other = await newPhone()
    await other.signIn(OWNER)
    await other.openSales()
    // What is done is found, and each step that he confirms books nothing again.
    const another = tapper(other)
    await another('group-guarded-close')
    await another(`close-day-${yesterday()}`)
    await another('close-pages-3')
    // `Close sales` isn't among the questions here, unlike in `closeSale`: the manager has closed
    // them already, and the owner goes straight on to the payment.
    for (const title of ['Take these pages', 'Lock the pages', 'Record the sale']) {
      await expect(question(other)).toContainText(title)
      await another('close-yes')
    }
    for (const step of ['sale-finance-load', 'finance-yes', 'finance-yes']) await another(step)
    await expect(other.get('close-status').last()).toContainText('Somebody else wrote this night form')

    await photo.tap()
    await tap('day-source-publish')
    // ₹2,000 against the form's ₹20,000 must be refused with both sums named. Answering again then
    // starts with the cash total, followed by the expenses.
    await answerDesk(phone, tap, '2000')
    await expect(phone.get('day-source-status')).toHaveText('You answered ₹2,000, the night form says ₹20,000.')
    await tap('day-source-answer-again')
    await answerDesk(phone, tap, '20000', '60')
    await tap('day-source-not-from-cash')
    await closeMoney(phone, tap)

    await other.open('/')
    await other.openSales()
    await other.get('group-guarded-close').tap()
    await other.get(`close-day-${yesterday()}`).tap()
    await expect(other.get('close-status')).toContainText('Sale and money of')
  },
)

road(
  'the night’s form leads to the camera, and any photo that is sent from there leads back to it',
  async ({ newPhone, standIn }) => {
    await prepare(standIn)
    // It goes as a page of the register.
    const desk = await Desk.withPage('Page 1')
    onTestFinished(desk.clear)
    const phone = await newPhone({ sees: desk.film })
    await phone.allow('camera')
    await phone.signIn(MANAGER)
    await phone.openSales()
    const tap = tapper(phone)
    await closeSale(phone, tap)
    // The told figures are taken over before the camera opens. The 40 notes seen afterwards prove
    // that the form outlived the way there and back.
    for (const testId of ['night-take-told', 'night-slip', 'camera-take']) await tap(testId)
    await expect(phone.get('tray-send-ready')).toBeVisible()
    await tap('tray-bhejo')
    await expect(phone.get('night-note-500')).toHaveValue('40')
    await expect(phone.get('night-slip')).toHaveCount(0)
  },
)

road('it takes 18 taps where the server asks for no photos, and a double tap takes one step', async () => {
  const { phone } = await withoutProofs()
  await phone.openSales()
  const tap = tapper(phone, true)
  // Since the tapper touches twice, this list is the proof that matters: a second touch that got
  // through would show up as a repeated write.
  const writes = writesOf(phone)
  await closeSale(phone, tap)
  await writeNight(tap)
  await closeMoney(phone, tap, 'close-expenses-not-from-cash')
  expect(tap.count).toBe(18)
  expect(writes).toEqual([...OF_SALE, ...OF_PAYMENT, expect.stringContaining('night_cash'), ...OF_MONEY])
})

road('at each question he may say no or lose his browser, and the same one comes again', async () => {
  const { phone, world } = await withoutProofs()
  const { get } = phone
  // biome-ignore lint/suspicious/noExplicitAny: a test looks into whatever the server holds
  const held = (): any => world.holds()
  const tap = (testId: string) => get(testId).last().tap()
  const open = async (...more: string[]) => {
    await phone.openSales()
    for (const testId of ['group-guarded-close', `close-day-${yesterday()}`, ...more]) await tap(testId)
  }
  // A killed browser loses what the page held. Coming back walks from the chat to the chosen day
  // again, and `way` adds the taps from there to the question.
  const comeBack = async (...way: string[]) => {
    await phone.killBrowser()
    await phone.open()
    await open(...way)
  }
  interface Asked {
    readonly title: string
    /** The button on the page below. */
    readonly button: string
    /** From the chosen day to this question. */
    readonly way?: readonly string[]
    readonly testId?: string
    /** Its answer gets lost at first. */
    readonly lost?: string
  }
  // Says no first and opens the question again with the button below. Where an answer is to be
  // lost, the browser is killed too, and the first yes goes without a reply; the same question
  // must return and take a second yes.
  const answer = async ({ title, button, way = [], testId = 'close', lost }: Asked) => {
    await expect(question(phone)).toContainText(title)
    // Compared as text after the no and the restart: neither may change a day's close on the
    // server.
    const before = JSON.stringify(held().day_closes)
    await tap(`${testId}-no`)
    await tap(button)
    await expect(question(phone)).toContainText(title)
    // What was sent last is what a restart could send again.
    if (lost) await comeBack(...way)
    await expect(question(phone)).toContainText(title)
    expect(JSON.stringify(held().day_closes)).toBe(before)
    if (lost) {
      await phone.loseAnswer(lost)
      await tap(`${testId}-yes`)
      await tap(button)
      await expect(question(phone)).toContainText(title)
    }
    await tap(`${testId}-yes`)
  }
  await open('close-pages-3')
  await answer({ title: 'Take these pages', button: 'close-pages-3', way: ['close-pages-3'] })
  await answer({ title: 'Lock the pages', button: 'close-seal' })
  await answer({ title: 'Record the sale', button: 'close-execute', lost: '**/execute' })
  await answer({ title: 'Close sales', button: 'close-close', lost: '**/close' })

  const way = ['sale-finance-load']
  // Both payment questions share the button and the `finance` ids, so their titles are what tells
  // them apart.
  const ofPayment = { button: 'sale-finance-advance', testId: 'finance', way }
  await tap('sale-finance-load')
  await answer({ title: 'taken over', ...ofPayment })
  await answer({ title: 'The cash goes into the books', ...ofPayment, lost: '**/settle-payment' })

  await tap('night-take-told')
  // The browser may be killed only after the count has been kept. The told figures aren't taken
  // over again afterwards, so the 40 in the form must come from what was remembered.
  await phone.remembers('"500":"40"')
  await comeBack(...way)
  await expect(get('night-note-500')).toHaveValue('40')
  await tap('night-cash-counted')
  // The reply to the night's form gets lost after the confirmation, and the recover button has to
  // finish it. The count of `nights` below shows that one form was written.
  await phone.loseAnswer('**/day-close/item')
  for (const testId of ['night-submit', 'night-confirm', 'night-recover']) await tap(testId)

  await answer({ title: 'Confirm the amounts', button: 'close-sources', way })
  // The server has asked about nothing that the night has cost. He writes it now, and isn't asked a second time.
  await expect(question(phone)).toContainText('₹60')
  for (const testId of ['close-expenses-write', 'v2-kharch-mad-tea_snacks', 'v2-kharch-likho']) await tap(testId)
  await answer({ title: 'Close the day', button: 'close-close', way, lost: '**/close' })
  await answer({ title: 'Create separate finance report', button: 'close-finance_report', way })
  await expect(get('close-all-closed')).toBeVisible()
  // Several writes were confirmed twice because their first reply was lost. One closed sale, one
  // cash entry, one night and one expense of ₹60 show that nothing was booked double.
  const { closed_sales, cash_entries, nights, expenses } = held()
  expect(expenses.filter(({ amount }: { amount: number }) => amount === 60)).toHaveLength(1)
  expect(closed_sales).toHaveLength(1)
  expect(cash_entries.filter(({ about }: { about?: { type: string } }) => about?.type === 'sale_close')).toHaveLength(1)
  expect(nights.filter(({ date }: { date: string }) => date === yesterday())).toHaveLength(1)
})

road('a sheet that holds the sale up is named before he counts his pages', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await phone.openSales()
  await phone.get('group-guarded-close').tap()
  await phone.get(`close-day-${yesterday()}`).tap()
  await expect(phone.get('close-status')).toHaveText('On hold: not everything matches yet.')
  await expect(phone.get('close-sheet-to-check')).toContainText('₹')
  await phone.get('close-check-rows').tap()
  await expect(phone.get('parcha-manzoor')).toBeVisible()

  // The sheet is checked from another phone while this one is open, so the close is opened anew to
  // meet the changed state.
  await prepare(standIn)
  await phone.get('group-guarded-close').tap()
  await phone.get(`close-day-${yesterday()}`).tap()
  // The sheet has 3 pages. The wrong number is accepted at first and refused after the yes, with
  // both numbers in the message.
  await phone.get('close-pages-4').tap()
  await phone.get('close-yes').tap()
  await expect(phone.get('close-status')).toContainText('Pages here: 3. You said 4.')
})

road('a salesman reads at once who closes the day, and again when he tries', async ({ phone }) => {
  const [status, who] = [phone.get('close-status'), 'The owner, an admin or a manager closes the day.']
  await phone.signIn(SALESMAN)
  await phone.openSales()
  await phone.get('group-guarded-close').tap()
  await expect(status).toHaveText(who)
  await phone.get('close-date').tap()
  await phone.pickDay(yesterday())
  await phone.get('close-lookup').tap()
  // He can go as far as the confirmation by date and typed page count. The refusal after his yes
  // has the same words as the first, now marked as an error.
  await phone.get('close-pages').fill('3')
  await phone.get('close-enroll').tap()
  await phone.get('close-yes').tap()
  await expect(phone.page.locator('[data-tone="bad"]')).toHaveText(who)
})
