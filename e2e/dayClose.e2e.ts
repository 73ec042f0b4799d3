import { testPhone } from '#backend/testPhone.ts'
import type { World } from '#backend/World.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const DAY_MS = 86_400_000

/** As the shops count days. */
const yesterday = () => new Date(Date.now() - DAY_MS).toLocaleDateString('en-CA', { timeZone: 'Asia/Kolkata' })

/** Somebody with another phone, whose taps don't matter here. */
async function elsewhere(standIn: StandIn, number: string) {
  const there = ({ url, method, headers, body }: Request) =>
    fetch(url.replace('http://localhost', standIn.url), { method, headers, body, duplex: 'half' } as RequestInit)
  const phone = testPhone({ fetch: there } as World, 'dev_9_9')
  await phone.signIn(number)
  return phone
}

async function lookAtRows(standIn: StandIn): Promise<void> {
  const { id, lines } = (await standIn.call('GET /standin/world')).daily_sales[0]
  const owner = await elsewhere(standIn, OWNER)
  for (const [at, { qty }] of lines.entries()) {
    await owner.call(`PATCH /api/sales/daily-records/${id}/items/${id}-${at + 1}`, { quantity: qty })
  }
}

async function openClose(phone: Phone): Promise<void> {
  await phone.page.locator('[data-testid^="v2-hisaab-"]').first().tap()
  await phone.get('group-guarded-close').tap()
  const page = phone.page.getByRole('dialog').filter({ has: phone.page.getByTestId('close-date') })
  await expect(page.getByText('Balaji Wines Main Road')).toHaveCount(1)
}

async function lookUp(phone: Phone): Promise<void> {
  await phone.get('close-date').fill(yesterday())
  await phone.get('close-lookup').tap()
}

road(
  'a manager closes yesterday: its sale, its payment and the money of the night, each once',
  async ({ phone, standIn }) => {
    const { get } = phone
    const confirmed = async (step: string) => {
      await get(`close-${step}`).tap()
      await get('close-yes').tap()
      await expect(get('close-yes')).toHaveCount(0)
    }
    // The page of the sale lies below that of the money.
    const status = () => get('close-status').last()
    const world = () => standIn.call('GET /standin/world')
    const openMoney = async () => {
      await get('sale-finance-continue').tap()
      await expect(get('close-business-day')).toBeVisible()
    }
    /** Answers the question that was chosen, and confirms what the server has understood. */
    const answer = async (amount: string) => {
      await expect(get('v2-reply-quote')).toBeVisible()
      const reviews = phone.page.locator('[data-testid^="day-source-reply-action-"]')
      const before = await reviews.count()
      await get('v2-likhiye').fill(amount)
      await get('v2-bhejo').tap()
      await expect(reviews).toHaveCount(before + 1)
      await reviews.last().tap()
      await expect(get('day-source-human-answer')).toContainText(amount)
      await get('day-source-confirm').tap()
      await expect(get('day-source-status')).toContainText('Photo reference confirmed')
      await phone.page.goBack()
    }
    await phone.signIn(MANAGER)
    await openClose(phone)
    await lookUp(phone)
    await expect(phone.page.getByText('3 pages')).toBeVisible()
    await get('close-pages').fill('0')
    await confirmed('enroll')
    await expect(status()).toContainText('On hold')
    expect((await world()).day_closes).toMatchObject([{ steps: [] }])
    await get('close-pages').fill('3')
    await get('close-enroll').tap()
    await get('close-no').tap()
    await expect(get('close-no')).toHaveCount(0)
    await confirmed('enroll')
    await confirmed('seal')
    await confirmed('execute')
    await expect(status()).toContainText('On hold')
    await get('close-check-rows').tap()
    await expect(get('parcha-manzoor')).toBeVisible()
    await lookAtRows(standIn)
    await get('group-guarded-close').tap()
    await lookUp(phone)
    await phone.loseAnswer('**/execute')
    await confirmed('execute')
    await expect(status()).toHaveText("Not confirmed yet. Send the same again: it won't be recorded twice.")
    await confirmed('execute')
    await get('close-refresh').tap()
    await expect(get('close-close')).toBeVisible()
    expect((await world()).closed_sales).toHaveLength(1)

    await phone.killBrowser()
    await phone.open()
    await openClose(phone)
    await lookUp(phone)
    await expect(get('close-close')).toBeVisible()
    await standIn.call('POST /standin/reread', { id: (await world()).day_closes[0].id })
    await confirmed('close')
    await expect(status()).toContainText('changed')
    await get('close-lookup').tap()
    await get('close-refresh').tap()
    await confirmed('close')
    await expect(status()).toHaveText('Sales closed. Finance closes separately.')
    await get('close-pdf').tap()
    await expect(phone.page.getByText('1/3')).toBeVisible()
    await phone.page.goBack()

    await get('close-same-sale-finance').tap()
    await get('sale-finance-load').tap()
    const advance = async () => {
      await get('sale-finance-advance').tap()
      await get('finance-yes').tap()
      await expect(get('finance-yes')).toHaveCount(0)
    }
    await advance()
    await expect(get('sale-finance-status')).toContainText('payment is pending')
    await phone.loseAnswer('**/settle-payment')
    await advance()
    await expect(get('sale-finance-error')).toHaveText('unavailable')
    await expect(phone.page.getByText('Not known yet whether this was saved.')).toBeVisible()
    await expect(get('sale-finance-advance')).toHaveText('Retry the same saved finance step')
    await advance()
    await openMoney()
    const settled = (await world()).cash_entries.filter(
      ({ about }: { about?: { type: string } }) => about?.type === 'sale_close',
    )
    expect(settled).toMatchObject([{ day: yesterday() }])

    await get('close-night-form').tap()
    await get('night-note-500').fill('40')
    await get('night-cash-counted').tap()
    for (const [field, text] of Object.entries({ upi: 'PhonePe', expenses: 'Chai' })) {
      await get(`night-${field}-label-0`).fill(text)
      await get(`night-${field}-amount-0`).fill('60')
    }
    await get('night-submit').tap()
    await get('night-confirm').tap()
    await expect(get('night-status')).toContainText('Night form received')
    await phone.page.goBack()
    await get('close-refresh').tap()
    await expect(status()).toContainText('On hold')

    await get('close-select-source-photo').tap()
    await phone.page.locator('[data-testid^="close-source-photo-"]').last().tap()
    for (const figure of ['upi', 'cash', 'expense']) {
      await get(`close-source-${figure}`).tap()
      await get('day-source-publish').tap()
      await expect(get('day-source-publish')).toHaveCount(0)
      if (figure !== 'expense') await phone.page.goBack()
    }
    await get('day-source-return-reply').tap()
    await answer('60')
    const question = phone.page.getByText('reply to this question with the Cash total').last()
    await phone.hold(question, get('v2-message-menu'))
    await get('v2-reply-action').tap()
    await answer('20000')

    await get('group-guarded-close').tap()
    await lookUp(phone)
    await get('close-same-sale-finance').tap()
    await get('sale-finance-load').tap()
    await openMoney()
    for (const step of ['sources', 'close', 'finance_report']) {
      await get('close-refresh').tap()
      await confirmed(step)
    }
    await expect(status()).toHaveText('Finance report saved')
    await get('close-pdf').last().tap()
    await expect(phone.page.getByText('finance-only.pdf')).toBeVisible()
  },
)

road('a salesman gets no further than the lookup', async ({ phone }) => {
  await phone.signIn(SALESMAN)
  await openClose(phone)
  await lookUp(phone)
  await phone.get('close-pages').fill('3')
  await phone.get('close-enroll').tap()
  await phone.get('close-yes').tap()
  await expect(phone.get('close-status')).toContainText('Not available')
})
