import { readFile } from 'node:fs/promises'
import { addDays, businessToday } from '../../src/core/time/businessDay.ts'
import { expect, road } from '../road.ts'

const [OWNER, ASSISTANT, OTHER_FIRM] = ['9000000001', '9000000004', '9000000010'] as const
const GALLERY = '/gallery.html?phone#Finance.older'
const MATRIX = '/api/finance/matrix'

road(
  'the finance home and the matrix tell the figures that the server holds, each under its own period',
  async ({ phone, standIn }) => {
    const { page } = phone
    await phone.signIn(OWNER)
    await phone.open(GALLERY)
    // With the summary refused, the month must say so and show a dash, not a total that could be
    // taken for a real one.
    await standIn.call('POST /standin/fail', { path: '/api/finance/reports/expense-summary', status: 400 })
    await phone.get('money-home').tap()
    await expect(phone.get('finance-month')).toContainText('Saar nahi mila: ')
    await expect(phone.get('finance-total')).toContainText('—')
    await phone.get('finance-matrix').tap()
    await expect(phone.get('matrix-today')).toHaveAttribute('aria-pressed', 'true')
    await phone.get('matrix-details').waitFor()

    await standIn.call('POST /standin/delay', { path: MATRIX, ms: 2500 })
    // The taps don't wait for answers, and `yesterday` comes last: its figures must stay,
    // whichever answer arrives late.
    for (const period of ['this_week', 'last_week', 'this_month', 'last_month', 'today', 'yesterday']) {
      await phone.get(`matrix-${period}`).tap()
    }
    const { daily_sales: sheets } = await standIn.call('GET /standin/world')
    const yesterday = addDays(businessToday(), -1)
    // Pending sheets count as sales; rejected ones don't.
    const isSale = (one: { day: string; status: string }) => one.day === yesterday && one.status !== 'rejected'
    const sold = sheets.filter(isSale).reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)
    const sales = phone.get('matrix-metric-sales')
    // The matrix rounds to thousands with one decimal: 39370 would read ₹39.4K.
    await expect(sales).toContainText(`₹${(sold / 1000).toFixed(1)}K`)
    // Longer than the delay of 2500 ms, so the slow answer has had its chance to overwrite the
    // figure.
    await page.waitForTimeout(2600)
    await expect(sales).toContainText(`₹${(sold / 1000).toFixed(1)}K`)

    await phone.get('matrix-this_month').tap()
    await expect(phone.get('matrix-insights')).toHaveText('5 insights')
    // Five insights are counted but three are laid out. The hyphen at the end of the prefix keeps
    // `matrix-insights`, the counter, out of the match.
    await expect(page.locator('[data-testid^="matrix-insight-"]')).toHaveCount(3)
    await phone.get('matrix-dismiss-cash_short').tap()
    await expect(phone.get('matrix-insights')).toHaveText('4 insights')

    // Back to the period that `sold` was summed for, as the exported file is compared with it.
    await phone.get('matrix-yesterday').tap()
    await phone.get('matrix-export').tap()
    const download = page.waitForEvent('download')
    await phone.get('matrix-export-csv').tap()
    // The file carries the full amount, not the rounded one of the page.
    expect(await readFile(await (await download).path(), 'utf8')).toContain(`"Sales","Total","${sold}"`)
    await page.getByText('Report exported successfully').waitFor()
    await phone.get('matrix-export').tap()
    await phone.get('matrix-export-pdf').tap()
    await page.getByText('Failed to export report').waitFor()

    // Another firm on the same phone: the period is back at today and no transactions of the first
    // firm are left.
    await phone.signIn(OTHER_FIRM)
    await phone.open(GALLERY)
    await phone.get('money-matrix').tap()
    await expect(phone.get('matrix-today')).toHaveAttribute('aria-pressed', 'true')
    await expect(phone.get('matrix-metric-sales')).toContainText('0 transactions')
  },
)

road('an account of the older pages is there once, with the amount as it was typed', async ({ phone, standIn }) => {
  const { page } = phone
  await phone.signIn(OWNER)
  await phone.open(GALLERY)
  await phone.get('money-banks').tap()
  await expect(page.getByText('Overdraft Utilization').first()).toBeVisible()
  await phone.get('accounts-add').tap()
  // The keys are the ends of the test ids. Fields that aren't named keep their text, so the second
  // call only corrects the amount and adds a limit.
  const fill = async (fields: Readonly<Record<string, string>>) => {
    for (const [name, text] of Object.entries(fields)) await phone.get(`account-form-${name}`).fill(text)
  }
  const save = phone.get('account-form-save')
  // An opening amount that isn't a number is refused, and the form stays open for the correction.
  await fill({ bank: 'Union Bank', holder: 'Ramesh', number: '40001', ifsc: 'UBIN0001234', opening: 'abc' })
  await save.tap()
  await page.getByText('Please enter a valid amount').waitFor()
  // The limit is typed before the type is changed. A savings account has none, so 9000 must be
  // stored as 0, while "5,000" becomes 5000.
  await fill({ opening: '5,000', odLimit: '9000' })
  await phone.get('account-form-type').tap()
  await page.getByRole('button', { name: 'Savings Account' }).last().tap()
  await standIn.call('POST /standin/fail', { path: '/api/finance/bank-accounts', method: 'POST', cut: true })
  await save.tap()
  await page.getByText('Bank account created successfully').waitFor()
  const { bank_accounts: accounts } = await standIn.call('GET /standin/world')
  const made = accounts.filter(({ accountNumber }: { accountNumber: string }) => accountNumber === '40001')
  // Matching against an array also checks its length, so a second account from the cut request
  // would fail here.
  expect(made).toMatchObject([{ balance: 5000, odLimit: 0 }])

  await phone.get(`account-${made[0].id}`).tap()
  await phone.get('account-record').tap()
  // Waiting for one kind of record shows that the choices are there before another is found
  // missing.
  await phone.get('record-withdrawal').waitFor()
  await expect(phone.get('record-od_repayment')).toHaveCount(0)
  await phone.get('record-deposit').tap()
  await phone.get('bank-record-amount').fill('250')
  await phone.get('bank-record-save').tap()
  // The opening 5000 and the deposit of 250.
  await expect(phone.get('account-available')).toHaveText('₹5,250.00')
  await expect(phone.get('account-entries')).toContainText('+₹250.00')
  await phone.get('account-options').tap()
  await phone.get('option-edit').tap()
  await expect(phone.get('account-form-fixed')).toContainText('cannot be changed')
  // The number can't be changed once the account exists, so the form has no field for it.
  await expect(phone.get('account-form-number')).toHaveCount(0)
})

road('a deposit is approved once; one’s own waits for somebody else', async ({ phone, newPhone, standIn }) => {
  const { page } = phone
  const worldOf = async () => {
    const { cash_deposits: deposits, cash_entries: cash, bank_entries: bank } = await standIn.call('GET /standin/world')
    // Counts the entries that point to a deposit, cash first and bank second. Some entries are
    // about nothing, hence the optional `about`.
    const about = (id: string) =>
      [cash, bank].map((all) => all.filter((one: { about?: { id: string } }) => one.about?.id === id).length)
    return { deposits: deposits as { id: string; phone: string; status: string; shopId: string }[], about }
  }
  const { deposits } = await worldOf()
  // Only the shop of the first deposit is looked at, and the count on the page is expected to
  // match it.
  const waiting = deposits.filter(({ status, shopId }) => status === 'pending' && shopId === deposits[0]!.shopId)
  const [own, his] = [OWNER, '9000000006'].map((number) => waiting.find((one) => one.phone === number)!)
  await phone.signIn(OWNER)
  await phone.open(GALLERY)
  await phone.get('money-deposits').tap()
  await expect(phone.get(`submission-${own!.id}`)).toBeVisible()
  await phone.get('submissions-approve').tap()
  await expect(phone.get('submissions-count')).toHaveText(String(waiting.length))
  // The owner's own deposit is counted among those waiting but can't be opened for approval, so
  // one fewer has an `-open` element.
  await expect(page.locator('[data-testid^="submission-"][data-testid$="-open"]')).toHaveCount(waiting.length - 1)

  // Locators are resolved at each use, so `yes` serves for both attempts.
  const [approve, yes] = [phone.get(`submission-${his!.id}-approve`), phone.get('submission-approve-yes')]
  await approve.tap()
  await phone.offline()
  await yes.tap()
  // The question stays open with its error, and the same button can be tapped again.
  await expect(phone.get('submission-approve-yes-error')).toContainText('Failed: ')
  await phone.offline(false)
  await standIn.call('POST /standin/fail', { path: '/api/finance/cash/submissions', method: 'POST', cut: true })
  await yes.tap()
  await page.getByText('Submission approved successfully').waitFor()
  await expect(phone.get(`submission-${his!.id}`)).toHaveCount(0)
  // One cash entry and one bank entry; an approval carried out twice would give `[2, 2]`.
  expect((await worldOf()).about(his!.id)).toEqual([1, 1])

  const assistant = await newPhone()
  await assistant.signIn(ASSISTANT)
  await assistant.open(GALLERY)
  await assistant.get('money-deposits').tap()
  await expect(assistant.get('submissions-mine')).toBeVisible()
  // The assistant sees the deposits of their own and is offered no approval.
  await expect(assistant.get('submissions-approve')).toHaveCount(0)

  // Closed in the middle, and opened again: nothing of the first is left.
  await assistant.get('submissions-mine').waitFor()
  await assistant.page.goBack()
  await assistant.get('money-slip').tap()
  await assistant.get('preview-close').tap()
  await assistant.get('money-slip').tap()
  // Checked before the copy is ready: the second opening must start locked again, although the
  // preview was opened once already.
  await expect(assistant.get('preview-accept')).toBeDisabled()
  await expect(assistant.get('preview-copy')).toHaveAttribute('data-ready', 'true')
  await assistant.get('preview-accept').tap()
  // The answer comes from the second opening; the first was closed without accepting.
  await expect(assistant.get('money-answer')).toHaveText('true')
})
