/*
 * Shows one saved night read-only: cash by note, then UPI, then expenses. The figures come from
 * the receipt, while the state decides whether the edit button appears and reacts. Sections arrive
 * as untyped JSON, so the helpers below turn them into name and value pairs before anything is
 * drawn.
 */
import { observer } from 'mobx-react-lite'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { NO_EXPENSES } from '#data/desk/day-close/night/NightDraft.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { NightReviewState } from './NightReviewState.ts'
import styles from './night.module.css'
import { nightTexts } from './texts/index.ts'

/** A night as the server holds it. */
export const SavedNight = observer(function SavedNight(props: { state: NightReviewState; receipt: NightReceipt }) {
  const { state, receipt } = props
  const t = useTexts(nightTexts)
  // A saved note that NIGHT_NOTES doesn't list gets no line here.
  const { denominations, upi, expenses } = receipt.formValues
  // As JSON they came with the smallest first.
  const notes = NIGHT_NOTES.flatMap((note) => linesOf(denominations).filter(([name]) => name === String(note)))
  // NO_EXPENSES is an entry that marks the absence of expenses; filtered out, it leaves an empty
  // list and so the noExpenses text. While busy, the edit button stays but has no tap handler.
  return (
    <div>
      <V2FormSection title={t.cash} />
      <Lines lines={notes.map(([note, count]) => [`₹${note}`, String(count)])} />
      <V2FormSection title={t.upi} />
      <Lines lines={amountsOf(upi)} none={t.noUpi} />
      <V2FormSection title={t.expenses} />
      <Lines lines={amountsOf(expenses).filter(([name]) => name !== NO_EXPENSES)} none={t.noExpenses} />
      {state.isActive() && state.acceptsNightInput && (
        <V2Button outlined label={t.edit} testId="night-edit" onTap={state.busy ? undefined : state.edit} />
      )}
    </div>
  )
})

type Line = readonly [name: string, value: string]

/**
 * A section that isn't a JSON object counts as empty instead of throwing.
 */
const linesOf = (section: unknown) => (isJsonObject(section) ? Object.entries(section) : [])
/**
 * Amounts here are already rupees, so nothing is divided: "250.50" becomes 250.5.
 */
const amountsOf = (section: unknown) =>
  linesOf(section).map(([name, amount]): Line => [name, formatPaiseRupees(Number(amount))])

/**
 * Names serve as React keys, so they must be unique within one list. Cash passes no text of its
 * own and falls back to ₹0.
 */
const Lines = ({ lines, none = '₹0' }: { lines: readonly Line[]; none?: string }) => (
  <V2FormCard>
    {lines.length === 0 && none}
    {lines.map(([name, value]) => (
      <p key={name} className={styles.line}>
        {name}: <strong>{value}</strong>
      </p>
    ))}
  </V2FormCard>
)
