/*
 * Draws one section of the night's form: a tick for none at all, and below it rows of label and
 * amount with a button for one more. It keeps nothing itself: the NightSection holds the rows and
 * the tick, and each field writes into its own NightInput.
 */
import { observer } from 'mobx-react-lite'
import { fittingLabel } from '#data/desk/day-close/night/NightDraft.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, CloseIcon } from '#kit/icons.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { NightInput, NightRow, NightSection } from './NightReviewState.ts'
import styles from './night.module.css'
import { nightTexts } from './texts/index.ts'

interface Props {
  name: 'upi' | 'expenses'
  title: string
  /** What is ticked when there were none. */
  none: string
  section: NightSection
}

/** The UPI receipts or the expenses, one below the other. */
export const NightEntries = observer(function NightEntries({ name, title, none, section }: Props) {
  const t = useTexts(nightTexts)
  // Ticking none only hides the rows; the section keeps them, and they are back when the tick
  // goes. Its methods are passed on without their object, so they have to be bound to it.
  const { rows, isNone, mayAdd } = section
  return (
    <>
      <V2FormSection title={title} />
      <V2FormCard>
        <CheckRow checked={isNone} testId={`night-none-${name}`} onChange={section.tick}>
          {none}
        </CheckRow>
        {!isNone && (
          <div className={styles.entries}>
            <StillRows ids={rows.map(({ id }) => String(id))}>
              {rows.map((row, index) => (
                <Entry
                  key={row.id}
                  row={row}
                  place={`night-${name}`}
                  index={index}
                  onRemove={rows.length > 1 ? section.remove : undefined}
                />
              ))}
            </StillRows>
            {mayAdd && (
              <V2Button outlined icon={<AddIcon />} label={t.add} testId={`night-${name}-add`} onTap={section.add} />
            )}
          </div>
        )}
      </V2FormCard>
    </>
  )
})

/**
 * A row that stands alone gets no onRemove, so one is left to type in. The index only numbers the
 * testId: when the first of two rows goes, the second becomes 0 but keeps its key.
 */
interface EntryProps {
  row: NightRow
  place: string
  index: number
  onRemove: ((row: NightRow) => void) | undefined
}

const Entry = observer(function Entry({ row, place, index, onRemove }: EntryProps) {
  const t = useTexts(nightTexts)
  // Without this wait, a tap meant for one row could remove the next, which has just moved into
  // its place.
  const isStill = useIsStill()
  return (
    <div className={styles.entry}>
      <Words label={t.label} of={row.label} testId={`${place}-label-${index}`} />
      <Words isAmount label={t.amount} of={row.amount} testId={`${place}-amount-${index}`} />
      {onRemove && (
        <Tap
          className={styles.remove}
          aria-label={t.remove}
          title={t.remove}
          testId={`${place}-remove-${index}`}
          onTap={isStill ? () => onRemove(row) : undefined}
        >
          <CloseIcon width={22} />
        </Tap>
      )}
    </div>
  )
})

interface WordsProps {
  label: string
  of: NightInput
  isAmount?: boolean
  testId: string
}

const Words = observer(function Words({ label, of, isAmount, testId }: WordsProps) {
  // The filter for labels gets the old text beside the new one. What it lets through goes to
  // of.type, which also clears the mark of a fault.
  return (
    <V2Field
      isLabelHidden
      label={label}
      keyboard={isAmount ? 'decimal' : 'text'}
      filter={isAmount ? 'plainRupees' : (text) => fittingLabel(text, of.text)}
      value={of.text}
      isWrong={of.isWrong}
      testId={testId}
      onChange={of.type}
    />
  )
})
