import { addDays, businessToday, eveningOf } from '#core/time/businessDay.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [OWNER, MANAGER, ASSISTANT, SALESMAN] = ['9000000001', '9000000003', '9000000004', '9000000006'] as const
const EXPENSES = '/api/finance/expenses'
const COLLECTIONS = '/api/finance/cash/collections'

interface Written {
  readonly amount: number
  readonly payment_method: string
}

async function openAccounts(phone: Phone, standIn: StandIn, who: string, shop = 0): Promise<void> {
  await phone.signIn(who)
  await chooseShop(phone, standIn, shop)
}

/**
 * `shop` is a place in the server's list of shops, 0 being the first; the id found there is part
 * of the button's name. It ends only when the cash sales show a rupee amount, so that a caller
 * starts from a page with figures. It needs a session on the phone but no particular tab.
 */
async function chooseShop(phone: Phone, standIn: StandIn, shop: number): Promise<void> {
  const { shops } = await standIn.call('GET /standin/world')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[shop].id}`).tap()
  await expect(phone.get('v2-khate-bikri-nakad')).toContainText('₹')
}

/**
 * Someone without a holding gives undefined and not 0, so a wrong number can't pass for an empty
 * cash box.
 */
async function holds(standIn: StandIn, who: string): Promise<number | undefined> {
  const { cash_holdings } = await standIn.call('GET /standin/world')
  return cash_holdings.find((one: { phone: string }) => one.phone === who)?.balance
}

/**
 * Finds expenses by their amount alone. A road must therefore use amounts that occur nowhere else
 * in the world, or a length of 1 proves nothing.
 */
async function written(standIn: StandIn, amount: number): Promise<readonly Written[]> {
  const { expenses } = await standIn.call('GET /standin/world')
  return expenses.filter((one: Written) => one.amount === amount)
}

road('a hand-over is accepted once, whatever becomes of the answer', async ({ phone, standIn }) => {
  await openAccounts(phone, standIn, MANAGER)
  const balance = phone.get('v2-khate-balance')
  await expect(balance).toHaveText('₹18,400')
  await phone.screenshot('khate-1')
  // A locator looks anew at each use, so the same one can later show that the button has gone.
  // Scrolling and tapping demand exactly one match: a second open hand-over would make them throw.
  const accept = phone.page.locator('[data-testid^="v2-khate-maano-"]')
  await accept.scrollIntoViewIfNeeded()
  await phone.screenshot('khate-2')
  await phone.page.locator('[data-testid^="v2-khate-entry-"]').last().scrollIntoViewIfNeeded()
  await phone.screenshot('khate-3')

  // Ordered before the tap, and for POST alone, as reading the collections may use the same
  // address.
  await standIn.call('POST /standin/fail', { path: COLLECTIONS, method: 'POST', cut: true })
  await accept.tap()
  await expect(phone.page.getByText('₹5,000 accepted')).toBeVisible()
  await expect(accept).toHaveCount(0)
  // 18,400 + 5,000 = 23,400. Had a repeated request counted again, it would be 28,400.
  await expect(balance).toHaveText('₹23,400')
  expect([await holds(standIn, MANAGER), await holds(standIn, SALESMAN)]).toEqual([23_400, 21_500])
})

road('an expense over a bad line is written once, and its form says what it knows', async ({ phone, standIn }) => {
  await openAccounts(phone, standIn, MANAGER)
  const [amount, save, trouble] = [
    phone.get('v2-kharch-rakam'),
    phone.get('v2-kharch-likho'),
    phone.get('v2-kharch-galti'),
  ]
  // Opens the form itself, so it is for use after a save that went through. While the form is
  // still open, the road fills the fields directly.
  const fill = async (typed: string, head = 'wages') => {
    await phone.get('v2-khate-kharch').tap()
    await amount.fill(typed)
    await phone.get(`v2-kharch-mad-${head}`).tap()
  }
  const fail = (how: object) => standIn.call('POST /standin/fail', { path: EXPENSES, method: 'POST', ...how })

  await phone.get('v2-khate-kharch').tap()
  await expect(phone.page.getByText('Diesel')).toBeVisible()
  // A count of 0 holds at once on a list that hasn't loaded; the wait for Diesel before it gives
  // this line its meaning.
  await expect(phone.page.getByText('Kiraya')).toHaveCount(0)
  // The amount is judged before the category. Zero, a third decimal and a paisa above ten million
  // stop at the amount, while ".5" passes as half a rupee and so gets as far as the missing
  // category.
  for (const [wrong, why] of [
    ['0', 'valid amount'],
    ['12.345', 'valid amount'],
    ['10000000.01', 'valid amount'],
    ['.5', 'Choose what it was spent on'],
  ] as const) {
    await amount.fill(wrong)
    await save.tap()
    await expect(trouble).toContainText(why)
  }
  await phone.screenshot('kharch-1')
  await amount.fill('1,250.50')
  await phone.get('v2-kharch-mad-wages').tap()
  await phone.screenshot('kharch-2')
  await save.tap()
  await expect(phone.page.getByText('₹1,250.50 expense written')).toBeVisible()
  // The typed comma is only grouping: 18,400 − 1,250.50 = 17,149.50.
  await expect(phone.get('v2-khate-balance')).toHaveText('₹17,149.50')
  await expect(phone.page.locator('[data-testid^="v2-khate-note-"]').first()).toHaveText('Wages')
  const { expense_categories } = await standIn.call('GET /standin/world')
  expect(expense_categories.at(-1)).toMatchObject({ name: 'Wages', description: 'code:wages' })

  await fill('300')
  await phone.get('v2-kharch-upi').tap()
  await fail({ cut: true })
  await save.tap()
  await expect(phone.page.getByText('₹300 expense written')).toBeVisible()
  const { expenses } = await standIn.call('GET /standin/world')
  expect(expenses.find((one: { amount: number }) => one.amount === 300)).toMatchObject({ payment_method: 'upi' })

  // A 503 leaves open whether the expense was written. The form then locks the amount, so that
  // saving again repeats the same entry and can't turn into a second one with another sum.
  const loseTrack = async (rupees: string) => {
    await fill(rupees)
    await fail({ status: 503 })
    await save.tap()
    await expect(trouble).toContainText('Not saved yet.')
    await expect(amount).toBeDisabled()
  }
  await loseTrack('310')
  await phone.screenshot('kharch-3')
  // After a reload the form begins with what hasn't arrived, and not empty.
  await phone.page.reload()
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-khate-kharch').tap()
  await expect(amount).toHaveValue('310')
  await expect(amount).toBeDisabled()
  await phone.screenshot('kharch-4')
  // Sends the entry that outlived the reload, without anything typed again.
  await save.tap()
  await expect(phone.page.getByText('₹310 expense written')).toBeVisible()
  await chooseShop(phone, standIn, 0)
  await loseTrack('3150')
  // The way out of the lock: it frees the amount for another figure. If 3,150 were written as well
  // as 315, the cash at the end would be 3,150 too low.
  await phone.get('entry-correct').tap()
  await amount.fill('315')
  await save.tap()
  await expect(phone.page.getByText('₹315 expense written')).toBeVisible()

  await fill('320')
  // Unlike the 503, this is a clear refusal. The form says so, and the same 320 can be saved
  // again, first without a network and then with one.
  await fail({ status: 422 })
  await save.tap()
  await expect(trouble).toContainText('Expense not written')
  await phone.offline()
  await save.tap()
  await expect(trouble).toContainText('Check your network')
  await expect(amount).toHaveValue('320')
  await phone.offline(false)
  await save.tap()
  await expect(phone.page.getByText('₹320 expense written')).toBeVisible()
  for (const rupees of [300, 310, 315, 320]) expect(await written(standIn, rupees)).toHaveLength(1)
  // The 300 went by UPI and leaves the cash alone. From 17,149.50 go 310 + 315 + 320 = 945, which
  // makes 16,204.50.
  expect(await holds(standIn, MANAGER)).toBe(16_204.5)
})

road('another period loads the sales alone, and a part that fails takes away no other', async ({ phone, standIn }) => {
  await openAccounts(phone, standIn, MANAGER)
  const asked: string[] = []
  // Listening starts once the accounts have loaded, so their own requests don't count among those
  // of the change of period.
  phone.page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  await phone.get('v2-bikri-pichhla').tap()
  await expect(phone.get('v2-khate-bikri-nakad')).toContainText('₹')
  expect(asked.filter((path) => path.startsWith('/api/finance'))).toEqual([])
  const period = await phone.get('v2-bikri-label').textContent()
  await phone.get('v2-tab-1').tap()
  // Both tabs share the period, but this one shows it without the part before the first dot: "A ·
  // B" would become "B". A label without such a dot stays whole.
  await expect(phone.get('v2-bikri-label')).toHaveText(period!.replace(/^.*?\s· /, ''))
  await phone.get('v2-tab-3').tap()
  await expect(phone.get('v2-bikri-label')).toHaveText(period!)
  // The figures that are still on their way would take the failure that is meant for the next ones.
  await expect(phone.get('v2-khate-balance')).toHaveText('₹18,400')

  await standIn.call('POST /standin/fail', { path: '/api/finance/cash/history', status: 400 })
  // Going to the hand-over page and back makes the accounts load again, which is when the history
  // meets its failure. Balance and team total must survive that.
  await phone.get('v2-khate-saunpo').tap()
  await expect(phone.get('v2-saunp-maango')).toBeVisible()
  await phone.page.goBack()
  await expect(phone.get('accounts-partial-failure')).toBeVisible()
  await expect(phone.get('v2-khate-khaata-gira')).toBeVisible()
  await expect(phone.get('v2-khate-balance')).toHaveText('₹18,400')
  await expect(phone.get('v2-khate-team-jod')).toHaveText('₹57,100')
  await phone.screenshot('khate-4')
  await phone.get('accounts-retry').tap()
  await expect(phone.page.locator('[data-testid^="v2-khate-entry-"]')).toHaveCount(20)
  await expect(phone.get('accounts-partial-failure')).toHaveCount(0)

  await phone.get('v2-scope-button').tap()
  await phone.get('v2-scope-all').tap()
  await expect(phone.get('v2-khate-sab-dukaanein')).toBeVisible()
  await expect(phone.get('v2-khate-dukaan-chunein')).toBeVisible()
  await expect(phone.get('v2-khate-bikri')).toHaveCount(0)
  await phone.screenshot('khate-5')
  await phone.get('v2-khate-kharch').tap()
  await phone.get('v2-kharch-likho').tap()
  // The form is empty, yet it asks for the shop and not for an amount: with all shops in scope,
  // that check comes first.
  await expect(phone.get('v2-kharch-galti')).toHaveText('Choose a shop')
  await phone.screenshot('khate-6')
})

road('each role finds its own accounts, and the day of the shop', async ({ newPhone, standIn }) => {
  // The phones start one after another, each with storage of its own, so three sessions can stand
  // side by side on one server.
  const [assistant, owner, salesman] = [await newPhone(), await newPhone(), await newPhone()]
  await openAccounts(assistant, standIn, ASSISTANT)
  await expect(assistant.get('v2-khate-kharch')).toHaveCount(0)
  await assistant.get('v2-khate-meri-report').tap()
  await expect(assistant.get('v2-skhate-in-hand')).toContainText('₹9,200')
  await assistant.page.goBack()
  await assistant.get('v2-khate-din-hisaab').tap()
  await expect(assistant.get('v2-jaanch-date-change')).toBeVisible()

  await openAccounts(owner, standIn, OWNER)
  await expect(owner.get('v2-khate-kharch')).toBeVisible()
  await expect(owner.get('v2-khate-meri-report')).toHaveCount(0)
  await owner.get('v2-khate-din-hisaab').tap()
  await expect(owner.get('v2-jaanch-date-change')).toBeVisible()

  // Whoever has one shop chooses none.
  const other = await newPhone()
  await other.signIn('9000000010')
  await other.get('v2-tab-3').tap()
  // These sales are missing while all shops are in scope. Here they appear without any choice
  // having been made.
  await expect(other.get('v2-khate-bikri')).toBeVisible()

  await salesman.signIn(SALESMAN)
  await standIn.call('POST /standin/fail', { path: EXPENSES, status: 400 })
  await salesman.get('v2-tab-3').tap()
  await expect(salesman.get('v2-khate-balance')).toHaveCount(0)
  const expenses = salesman.get('v2-skhate-expenses')
  await expect(expenses.getByRole('alert')).toBeVisible()
  // One alert on the whole page: the failure stays within the expenses, and their only button asks
  // for them again.
  await expect(salesman.page.getByRole('alert')).toHaveCount(1)
  await expenses.getByRole('button').tap()
  await salesman.get('v2-skhate-date-change').tap()
  // On the first of a month yesterday lies a page back in the calendar, and `pickDay` turns to it.
  await salesman.pickDay(addDays(businessToday(), -1))
  await expect(expenses).toContainText('Generator · UPI')
  await expect(expenses).toContainText('₹6,420.50')
  await expenses.scrollIntoViewIfNeeded()
  await salesman.screenshot('khate-7')
})

road('the older pages add an expense once, and show the period that was tapped last', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await phone.open('/gallery.html?phone#Expenses')
  await phone.get('open-expenses').tap()
  const total = phone.get('expenses-total')
  await expect(total).toContainText('₹')
  // Kept from before anything is added, to be compared with the total once the 410 is in.
  const all = await total.textContent()
  await phone.screenshot('kharch-4')
  await standIn.call('POST /standin/delay', { path: EXPENSES, ms: 3000 })
  await phone.get('expenses-month').tap()
  await phone.get('expenses-today').tap()
  await expect(total).toHaveText('₹0.00')
  // Longer than the delay of 3,000 ms, so a late answer for the month has had time to come in. It
  // must not replace the zero of today, which was tapped last.
  await phone.page.waitForTimeout(3500)
  await expect(total).toHaveText('₹0.00')
  await phone.screenshot('kharch-5')

  await phone.get('expenses-add').tap()
  await phone.get('expense-save').tap()
  await expect(phone.page.getByText('Category chuno')).toBeVisible()
  await phone.get('expense-category').tap()
  await phone.page.getByRole('button', { name: 'Diesel' }).tap()
  await phone.get('expense-amount').fill('410')
  await phone.get('expense-description').fill('Generator')
  await phone.screenshot('kharch-6')
  await standIn.call('POST /standin/fail', { path: EXPENSES, method: 'POST', cut: true })
  await phone.get('expense-save').tap()
  // The server is asked until it holds the expense, and only then is the total on the page judged.
  await expect.poll(() => written(standIn, 410)).toHaveLength(1)
  // Until four in the morning it belongs to the evening before.
  await expect(total).toHaveText(eveningOf(new Date()) === businessToday() ? '₹410.00' : '₹0.00')
  await phone.get('expenses-all').tap()
  await expect(total).not.toHaveText(all!)
  await phone.page.goBack()

  await phone.get('open-day-expenses').tap()
  await phone.get('amount-transport').fill('12.6')
  await phone.get('amount-muneem').fill('1.2.3')
  // "1.2.3" is no number and adds nothing, so 12.6 alone makes 12.60. It still keeps the form from
  // closing until the field is emptied, and an empty field is left out of the answer.
  await expect(phone.get('amount-total')).toHaveText('₹ 12.60')
  await phone.get('amount-done').tap()
  await expect(phone.get('amount-muneem')).toHaveAttribute('aria-invalid', 'true')
  await phone.screenshot('kharch-7')
  await phone.get('amount-muneem').fill('')
  await phone.get('amount-done').tap()
  await expect(phone.get('day-answer')).toHaveText('[["Transport",12.6]]')
  await phone.get('open-day-upi').tap()
  await phone.get('amount-Other UPI').fill('1500.5')
  await expect(phone.get('amount-total')).toHaveText('₹ 1500.50')
  await phone.screenshot('kharch-8')
  await phone.get('amount-done').tap()
  // The UPI form answers with its pairs of name and amount and then their sum; the form for
  // expenses gives the pairs alone.
  await expect(phone.get('day-answer')).toHaveText('[["Other UPI",1500.5],1500.5]')
})

road(
  'an owner puts right what a wrong amount has done to the cash, his own as well as a salesman’s',
  async ({ phone, standIn }) => {
    const { get } = phone
    // Works on whichever balance form has just been opened, the owner's or a salesman's. The
    // figure is the new balance itself and not a difference, and a reason is chosen before saving.
    // Waiting for the button to go keeps the next tap from landing on a form that is still open.
    const setTo = async (rupees: string) => {
      await get('balance-balance').fill(rupees)
      await get('balance-reason').tap()
      await get('balance-reason-correction').tap()
      await get('balance-save').tap()
      await expect(get('balance-save')).toHaveCount(0)
    }
    await openAccounts(phone, standIn, OWNER)
    await get('v2-khate-nakad-theek').tap()
    await setTo('4321')
    await expect(get('v2-khate-balance')).toHaveText('₹4,321')
    // The prefix alone also fits the team's total, `v2-khate-team-jod`; the kind of element and
    // the text narrow it to one row.
    const salesman = phone.page.locator('button[data-testid^="v2-khate-team-"]').filter({ hasText: 'Suresh' })
    await salesman.tap()
    await setTo('1234')
    await expect(salesman).toContainText('₹1,234')
  },
)
