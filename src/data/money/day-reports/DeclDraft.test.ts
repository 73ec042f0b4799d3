/*
 * Tests the draft of a day's report: the exact text sent to the server, the problems found in a
 * filled form, and the sums taken from sale sheets. Most cases start from `whole`, a valid draft,
 * and change only the fields in question. Today's date is fixed, so the limits on dates don't
 * shift with the clock.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { DeclDraft, type DeclExpense } from './DeclDraft.ts'
import { sheetFromSales } from './DeclSheet.ts'
import { declProblems } from './declProblems.ts'

type Fields = DeclDraft['fields']
const TODAY = '2026-03-10'
const expense = (purpose: string, amount?: number): DeclExpense => ({ purpose, amount, method: 'cash' })
/**
 * Untidy on purpose: card stands before paytm, UPI is zero, one expense row is empty, and purpose
 * and note have stray spaces. The expected text shows each of these put in order or left out.
 */
const whole: Fields = {
  shopId: 's',
  businessDate: TODAY,
  cashReceived: 100_000,
  digital: new Map([
    ['card', 300],
    ['upi', 0],
    ['paytm', 250],
  ]),
  expenses: [expense(''), expense(' Auto ', 5000), { purpose: 'Ice', amount: 700, method: 'upi' }],
  handedOver: 20_000,
  countLink: undefined,
  note: ' ',
  expectedVersion: undefined,
}
const link = { receiptId: 'r', groupId: 'other', shopId: 's', businessDate: TODAY, rupees: 1 }
/**
 * Makes one short string of each problem. Only undefined parts are dropped, so an index of 0 would
 * still be shown.
 */
const problems = (fields: Partial<Fields>, days = 7) =>
  declProblems(new DeclDraft({ ...whole, ...fields }), days, TODAY).map(({ error, field, index }) =>
    [error, field, index].filter((part) => part !== undefined).join(' '),
  )

// Compares the text and not the object, because the fingerprint depends on the order of the keys
// too.
test('the text by which a report is known again', async () => {
  const draft = new DeclDraft(whole)
  expect(JSON.stringify(draft.toSubmitBody('id'))).toBe(
    '{"client_declaration_id":"id","shop_id":"s","business_date":"2026-03-10","cash_received_paise":100000,' +
      '"digital":[{"provider":"paytm","amount_paise":250},{"provider":"card","amount_paise":300}],' +
      '"digital_total_paise":550,"expenses":[{"purpose":"Auto","amount_paise":5000,"payment_method":"cash"},' +
      '{"purpose":"Ice","amount_paise":700,"payment_method":"upi"}],"handed_over_paise":20000,' +
      '"cash_count_receipt_id":null,"note":null,"expected_version":null}',
  )
  // In paise: 100000 + 250 + 300 = 100550 declared, and 100000 - 5000 - 20000 = 75000 net. The 700
  // paid by UPI doesn't lower the cash.
  expect([draft.declaredTotal, draft.netCash, draft.nonCashExpense]).toEqual([100_550, 75_000, 700])
  // The figures are the same and only the replaced version differs, yet the fingerprint must
  // change, or a correction would pass for the earlier report.
  const next = new DeclDraft({ ...whole, expectedVersion: 1 })
  expect(await next.fingerprint()).not.toBe(await draft.fingerprint())
})

// The cases sit on both sides of each limit. With 7 days allowed before 10 March, 3 March passes
// and 2 March doesn't, unless 62 days are allowed. A note of 280 characters passes even with
// spaces around it, and 281 is too long. The cash of 99999999450 plus 550 digital makes exactly
// 100000000000, which is already too large. Among the expense rows, row 0 is empty and raises
// nothing, while the rows after it are named by their place in the form.
test.each<[Partial<Fields>, string[], number?]>([
  [{ countLink: { ...link }, note: ` ${'n'.repeat(280)} ` }, []],
  [{ businessDate: '2026-3-10' }, ['dateMissing business_date']],
  [{ businessDate: '2026-03-11' }, ['dateFuture business_date']],
  [{ businessDate: '2026-03-03' }, []],
  [{ businessDate: '2026-03-02' }, ['dateTooOld business_date']],
  [{ businessDate: '2026-03-02' }, [], 62],
  [
    { cashReceived: undefined, digital: new Map([['gpay', undefined]]), handedOver: undefined },
    ['cashMissing cash_received', 'amountInvalid digital.gpay', 'amountInvalid handed_over'],
  ],
  [{ countLink: { ...link, businessDate: '2026-03-09' } }, ['countMismatch cash_count']],
  [{ expenses: Array(20).fill(expense('Ice', 1)) }, []],
  [{ expenses: Array(21).fill(expense('Ice', 1)) }, ['tooManyExpenses expenses']],
  [
    { expenses: [expense('', 0), expense('Ice'), expense(' ', 5), expense('a\tb', 5), expense('p'.repeat(121), 5)] },
    ['expenseAmount expenses.amount 1', ...[2, 3, 4].map((row) => `expensePurpose expenses.purpose ${row}`)],
  ],
  [{ cashReceived: 99_999_999_450 }, ['totalTooLarge']],
  [{ note: 'n'.repeat(281) }, ['noteTooLong note']],
  [
    { expenses: Array(20).fill(expense('क'.repeat(120), 1)), note: 'क'.repeat(3000) },
    ['noteTooLong note', 'bodyTooLarge'],
  ],
])('$0 has the problems $1', (fields, expected, days) => expect(problems(fields, days)).toEqual(expected))

test('the sheets of a day add up in paise, and one impossible sheet spoils the sum', () => {
  const sale = (total_sales_amount: number, total_credit_amount: number, status = ' Approved ') =>
    readDailySalesRecord(new JsonFields({ status, total_sales_amount, total_credit_amount }))
  const all = [sale(100.1, 0.2), sale(50, 50, 'pending'), sale(9, 10, 'rejected')]
  // Received is the sale less its credit: 10010 - 20 = 9990, plus 5000 - 5000 = 0. Credit is 20 +
  // 5000 = 5020. The rejected sheet isn't counted, and its credit above its sale does no harm.
  expect(sheetFromSales(all)).toEqual({ received: 9990, credit: 5020, records: 2, pending: 1 })
  expect(sheetFromSales([])).toMatchObject({ records: 0 })
  // Credit above the sale, a negative sale and an enormous one each leave no sum at all, even
  // beside good sheets.
  for (const wrong of [sale(5, 6), sale(-1, 0), sale(1e9, 0)]) expect(sheetFromSales([...all, wrong])).toBeUndefined()
})
