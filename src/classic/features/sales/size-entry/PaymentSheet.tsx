/*
 * Asks in a sheet how the total of a sale was split between four ways of paying. The typed texts
 * are turned into amounts on each render, and their sum is compared with the total. Saving hands
 * the amounts to the sheet's `close`, which is possible only while nothing is missing or too much.
 */
import { NOTHING_PAID, type SalePayments } from '#classic/data/sales/sales/SaleRequest.ts'
import { formatRupees, toPaise } from '#core/money/rupees.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import styles from './sizeEntry.module.css'

/**
 * The order here is the order of the fields. `as const` keeps the keys literal, so they can index
 * both the typed texts and the payments.
 */
const WAYS = [
  ['cash', 'Cash'],
  ['upi', 'UPI'],
  ['card', 'Card'],
  ['credit', 'Credit'],
] as const

interface Props {
  total: number
  /** Sold, though nobody knows their price. */
  free: readonly string[]
}

/** How the money came in. Only what adds up to the total can be saved. */
export const askPayment = (sale: Props): Promise<SalePayments | undefined> =>
  showSheet<SalePayments>((close) => <PaymentSheet {...sale} onSave={close} />, { look: 'bv', maxHeight: 1 })

const rupees = (amount: number) => formatRupees(amount, { paise: 'whenNeeded' })

function PaymentSheet({ total, free, onSave }: Props & { onSave: (paid: SalePayments) => void }) {
  // Starts as if all was paid in cash, so an ordinary sale can be saved at once. It has no sign or
  // grouping because `Number` must read it back: "1,500" would give NaN and count as 0.
  const cash = formatRupees(total, { paise: 'whenNeeded', sign: '', grouped: false })
  const { typed, field } = useTyped({ cash, upi: '0', card: '0', credit: '0' })
  // An empty or unreadable field counts as 0.
  const paid: SalePayments = {
    ...NOTHING_PAID,
    ...Object.fromEntries(WAYS.map(([way]) => [way, Number(typed[way]) || 0])),
  }
  // Summed in paise, since fractions of rupees don't add up exactly (0.1 + 0.2 is not 0.3). For a
  // total of 500 with 300 cash and 150 UPI this is 50, "kam"; with 250 UPI it is -50, "zyada".
  const missing = (toPaise(total) - WAYS.reduce((sum, [way]) => sum + toPaise(paid[way]), 0)) / 100
  return (
    <div className={styles.payment}>
      <SheetHead title={`Kaise mila — ${rupees(total)}`} />
      <BvHint text="Cash · UPI · Card · Credit ka jod total ke barabar hona chahiye." />
      {WAYS.map(([way, label]) => (
        <Field
          key={way}
          look="bv"
          isBeside
          label={label}
          prefix="₹"
          keyboard="decimal"
          filter="decimal2"
          testId={`paid-${way}`}
          {...field(way)}
        />
      ))}
      {free.length > 0 && <BvNote kind="amber" text={`Daam nahi hai, ₹0 me jud raha hai: ${free.join(', ')}`} />}
      {missing === 0 ? (
        <BvNote kind="green" mark="✓" text="Jod total se milta hai" testId="paid-match" />
      ) : (
        <BvNote
          kind="red"
          text={missing > 0 ? `${rupees(missing)} kam hai` : `${rupees(-missing)} zyada hai`}
          testId="paid-match"
        />
      )}
      <BvButton
        label={`Save sale — ${rupees(total)}`}
        minHeight={54}
        testId="paid-save"
        onTap={missing === 0 ? () => onSave(paid) : undefined}
      />
    </div>
  )
}
