/*
 * Shows a night the server already holds as three cards: cash, UPI and expenses. The receipt's
 * sections pass through linesOf, which turns each into name and value pairs, and Lines draws one
 * card from them. The Edit button below depends on the review state, not on the receipt.
 */
import { observer } from 'mobx-react-lite'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import type { NightReceipt } from '#data/day-close/night/readNightReceipt.ts'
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
  // The receipt keeps its notes under text keys, so a note from NIGHT_NOTES is matched by its
  // text. Going through that list gives its order, and an entry whose name isn't in it gets no
  // line.
  const { denominations, upi, expenses } = receipt.formValues
  // As JSON they came with the smallest first.
  const notes = NIGHT_NOTES.flatMap((note) => linesOf(denominations).filter(([name]) => name === String(note)))
  return (
    <>
      <Lines title={t.cash} lines={notes} />
      <Lines title={t.upi} lines={linesOf(upi)} />
      <Lines title={t.expenses} lines={linesOf(expenses)} />
      {state.isActive() && state.acceptsNightInput && (
        <V2Button outlined label={t.edit} testId="night-edit" onTap={state.busy ? undefined : state.edit} />
      )}
    </>
  )
})

/**
 * A section that is no JSON object gives no lines, so its card still stands, with the title alone.
 */
const linesOf = (section: unknown) => (isJsonObject(section) ? Object.entries(section) : [])

const Lines = ({ title, lines }: { title: string; lines: readonly (readonly [string, unknown])[] }) => (
  <V2FormCard>
    <V2FormSection title={title} />
    {lines.map(([name, value]) => (
      <p key={name} className={styles.line}>
        {name}: {String(value)}
      </p>
    ))}
  </V2FormCard>
)
