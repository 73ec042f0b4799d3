import type { App } from '#core/App.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { EqualEntry, IsAnother } from '#core/pending/EqualEntry.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { momentWithinSentence } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { confirm } from '../stack/confirm.tsx'
import { snack } from '../stack/snack.ts'
import { anotherTexts } from './texts/index.ts'

/** Whoever answers without reading books nothing twice: the button that stands out says that it is the same. */
export async function askWhetherAnother(app: App, equal: Omit<EqualEntry, 'id'>) {
  const { kind, amount, details = [], at } = equal
  const words = app.get(Bhasha)
  const t = words.of(anotherTexts)
  const [title, isThere] = {
    payment: [t.isAnotherPayment, t.paymentThere] as const,
    expense: [t.isAnotherExpense, t.expenseThere] as const,
    cashExpense: [t.isAnotherExpense, t.cashExpenseThere] as const,
    deposit: [t.isAnotherDeposit, t.depositThere] as const,
    ownDeposit: [t.isAnotherDeposit, words.of(cashTexts).takenToBank] as const,
    bankEntry: [t.isAnotherBankEntry, t.bankEntryThere] as const,
    bill: [t.isAnotherBill, t.billThere] as const,
  }[kind]
  const when = at && momentWithinSentence(words.of(dateTexts), at, app.get(ServerClock).now())
  const known = [...new Set([...details, when].filter(Boolean))].join(', ')
  const isSame = await confirm({
    title,
    text: [isThere(formatPaiseRupees(amount)), known].join('\n'),
    yes: t.isTheSame,
    no: t.recordToo,
    yesTestId: 'v2-supd-wahi',
    noTestId: 'v2-supd-alag',
  })
  // The form closes as it does after a success: whoever has tapped what stood out would take his entry as recorded.
  if (isSame) snack(t.notRecordedAgain)
  return isSame === undefined ? undefined : !isSame
}

/** Each is asked about once, however often one tries. */
export function askOnceWhetherAnother(app: App): IsAnother {
  const others = new Set<string>()
  return async (equal) => {
    if (others.has(equal.id)) return true
    const isAnother = await askWhetherAnother(app, equal)
    if (isAnother) others.add(equal.id)
    return isAnother
  }
}
