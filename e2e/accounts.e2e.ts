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
  const { shops } = await standIn.call('GET /standin/world')
  await phone.signIn(who)
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-scope-button').tap()
  await phone.get(`v2-scope-${shops[shop].id}`).tap()
  await expect(phone.get('v2-khate-bikri-nakad')).toContainText('₹')
}

async function holds(standIn: StandIn, who: string): Promise<number | undefined> {
  const { cash_holdings } = await standIn.call('GET /standin/world')
  return cash_holdings.find((one: { phone: string }) => one.phone === who)?.balance
}

async function written(standIn: StandIn, amount: number): Promise<readonly Written[]> {
  const { expenses } = await standIn.call('GET /standin/world')
  return expenses.filter((one: Written) => one.amount === amount)
}

road('a hand-over is accepted once, whatever becomes of the answer', async ({ phone, standIn }) => {
  await openAccounts(phone, standIn, MANAGER)
  const balance = phone.get('v2-khate-balance')
  await expect(balance).toHaveText('₹18,400')
  await phone.screenshot('khate-1')
  const accept = phone.page.locator('[data-testid^="v2-khate-maano-"]')
  await accept.scrollIntoViewIfNeeded()
  await phone.screenshot('khate-2')
  await phone.page.locator('[data-testid^="v2-khate-entry-"]').last().scrollIntoViewIfNeeded()
  await phone.screenshot('khate-3')

  await standIn.call('POST /standin/fail', { path: COLLECTIONS, method: 'POST', cut: true })
  await accept.tap()
  await expect(phone.page.getByText('₹5,000 accepted')).toBeVisible()
  await expect(accept).toHaveCount(0)
  await expect(balance).toHaveText('₹23,400')
  expect([await holds(standIn, MANAGER), await holds(standIn, SALESMAN)]).toEqual([23_400, 21_500])
})
