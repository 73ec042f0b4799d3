/*
 * Asks how a total was split between cash, UPI, card and credit, and closes with the split once it
 * adds up. The fields hold text; on each draw that text is read into amounts, from which come the
 * payment, the difference and the note about it. Typing goes through one function, which may also
 * refill the cash field. The save button has an action only when each field can be read and the
 * difference is 0.
 */
import { useState } from 'react'
import { formatExactRupees, rupeesToType, sumRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { NOTHING_PAID, type SalePayment } from '#data/sales/sales/SalePayment.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PaymentInput } from './screens.ts'
import { saleEntryTexts } from './texts/index.ts'

/**
 * Cash has to stay first: the reckoning of the rest takes all ways after the first as the others.
 * The fields are drawn in this order too.
 */
const WAYS = ['cash', 'upi', 'card', 'credit'] as const

/** How the money came in. Only what adds up to the total can be taken. */
export default function PaymentSheet({ close, ...sale }: ScreenProps<PaymentInput, SalePayment>) {
  const { total, yes, free = [], spent, before } = sale
  const t = useTexts(saleEntryTexts)
  const { validAmount } = useTexts(dayReportTexts)
  const labels = { ...useTexts(olderTexts), ...useTexts(commonTexts) }
  // Without an earlier payment the whole total starts as cash.
  const start = before ?? { ...NOTHING_PAID, cash: total }
  const { typed, change } = useTyped({
    cash: rupeesToType(start.cash),
    upi: rupeesToType(start.upi),
    card: rupeesToType(start.card),
    credit: rupeesToType(start.credit),
  })
  // Until somebody types it, cash is the rest: few reckon that in their head.
  const [isCashRest, setCashRest] = useState(before !== undefined)
  // The typed object still holds the old text of the field being changed, so the new text is put
  // in its place before reckoning. For a total of 4210, with 1000 by UPI there already and 300 now
  // typed as credit, cash becomes 2910. Text that can't be read counts as 0 here.
  const type = (way: (typeof WAYS)[number], text: string) => {
    if (way === 'cash') setCashRest(false)
    const others = WAYS.slice(1).map((one) => -(readTypedRupees(one === way ? text : typed[one]) ?? 0))
    // Never below 0: with 1000 by UPI on a total of 900, cash becomes 0 and the note says 100 too
    // much. The check for cash is needed because setCashRest takes effect only with the next draw,
    // and the rest would overwrite what was just typed.
    const rest = isCashRest && way !== 'cash' && { cash: rupeesToType(Math.max(0, sumRupees([total, ...others]))) }
    change({ [way]: text, ...rest })
  }
  const read = WAYS.map((way) => [way, readTypedRupees(typed[way])] as const)
  // As nothing, "200,50" by UPI would leave all of it in cash, and still add up.
  const isWrong = read.some(([, amount]) => amount === undefined)
  // An unreadable amount becomes 0 here only to keep the type whole; isWrong stops such a payment
  // from being saved.
  const paid: SalePayment = { ...NOTHING_PAID, ...Object.fromEntries(read.map(([way, amount = 0]) => [way, amount])) }
  // Above 0, money is still missing; below 0, too much was entered. 4100 entered on 4210 gives
  // 110, and 1000 on 900 gives −100.
  const missing = sumRupees([total, ...WAYS.map((way) => -paid[way])])
  return (
    <div className={shared.stack12}>
      <SheetHead title={t.howPaid(formatExactRupees(total))} />
      <BvHint text={t.mustAddUp} />
      {WAYS.map((way) => (
        <Field
          key={way}
          look="bv"
          isBeside
          label={labels[way]}
          prefix="₹"
          keyboard="decimal"
          filter="decimal2"
          testId={`paid-${way}`}
          value={typed[way]}
          onChange={(text) => type(way, text)}
        />
      ))}
      {free.length > 0 && <BvNote kind="amber" text={t.soldForNothing(free.join(', '))} />}
      {spent && <BvNote kind="soft" text={spent} testId="paid-spent" />}
      {isWrong ? (
        <BvNote kind="red" text={validAmount} testId="paid-match" />
      ) : missing === 0 ? (
        <BvNote kind="green" mark="✓" text={t.addsUp} testId="paid-match" />
      ) : (
        <BvNote
          kind="red"
          text={
            missing > 0 ? t.amountMissing(formatExactRupees(missing)) : t.amountTooMuch(formatExactRupees(-missing))
          }
          testId="paid-match"
        />
      )}
      <BvButton
        label={yes}
        minHeight={54}
        testId="paid-save"
        onTap={missing === 0 && !isWrong ? () => close(paid) : undefined}
      />
    </div>
  )
}
