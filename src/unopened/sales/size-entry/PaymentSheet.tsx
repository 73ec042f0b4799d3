/*
 * Asks how a sale was paid and answers the split over four ways of paying. askPayment opens the
 * sheet and resolves with the payment that the save button hands to close. What is typed is read
 * again on each render, and the note under the fields and the save button both follow from two
 * results: whether an amount can't be read, and how much is still missing.
 */
import { formatExactRupees, rupeesToType, sumRupees } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { NOTHING_PAID, type SalePayment } from '#data/sales/sales/SalePayment.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'
import { sizeEntryTexts } from './texts/index.ts'

/**
 * Each word is at once a form field, a key of the texts and a key of SalePayment, so a new way
 * needs all three. The order here is the order on the screen.
 */
const WAYS = ['cash', 'upi', 'card', 'credit'] as const

interface Props {
  total: number
  /** Sold, though nobody knows their price. */
  free: readonly string[]
  /** What leaves the till with it, in words. */
  spent?: string | undefined
}

/** How the money came in. Only what adds up to the total can be saved. */
export const askPayment = (sale: Props): Promise<SalePayment | undefined> =>
  showSheet<SalePayment>((close) => <PaymentSheet {...sale} onSave={close} />, { look: 'bv', maxHeight: 1 })

function PaymentSheet({ total, free, spent, onSave }: Props & { onSave: (paid: SalePayment) => void }) {
  const t = useTexts(sizeEntryTexts)
  // Cash starts as the whole total and the others as 0, so a sale paid in cash adds up without any
  // typing.
  const cash = rupeesToType(total)
  const { validAmount } = useTexts(dayReportTexts)
  const { typed, field } = useTyped({ cash, upi: '0', card: '0', credit: '0' })
  const read = WAYS.map((way) => [way, readTypedRupees(typed[way])] as const)
  // As nothing, "200,50" by UPI would leave all of it in cash, and still add up.
  const isWrong = read.some(([, amount]) => amount === undefined)
  // The 0 stands in only for an amount that can't be read, and isWrong keeps such a payment from
  // being saved.
  const paid: SalePayment = { ...NOTHING_PAID, ...Object.fromEntries(read.map(([way, amount = 0]) => [way, amount])) }
  // Of 1000, cash 600 and UPI 300 leave 100 missing; cash 800 and UPI 300 give -100, which is too
  // much. Saving needs exactly 0, which plain adding of fractions can miss.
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
          label={t[way]}
          prefix="₹"
          keyboard="decimal"
          filter="decimal2"
          testId={`paid-${way}`}
          {...field(way)}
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
          text={missing > 0 ? t.missing(formatExactRupees(missing)) : t.tooMuch(formatExactRupees(-missing))}
          testId="paid-match"
        />
      )}
      <BvButton
        label={t.saveSale(formatExactRupees(total))}
        minHeight={54}
        testId="paid-save"
        onTap={missing === 0 && !isWrong ? () => onSave(paid) : undefined}
      />
    </div>
  )
}
