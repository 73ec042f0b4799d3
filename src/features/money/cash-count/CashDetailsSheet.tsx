/*
 * Takes a number for each kind of note and, on the button, closes with the counts and their sum.
 * Only the entered text is kept as state; the counts, the total and the validity are worked out
 * from it on each render. preserveExplicitZero decides whether a typed 0 is an answer or the same
 * as a blank.
 */
import { useCallback, useState } from 'react'
import { NOTES } from '#core/money/notes.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { MOST_OF_A_NOTE, type Note, notesFrom, rupeesOf } from '#data/money/cash/count/CountedNotes.ts'
import { NoteCounts } from '#kit/cash/NoteCounts.tsx'
import { V2Button } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SumLine } from '#kit/layout/SumLine.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './CashDetailsSheet.module.css'
import type { CashDetails, CashDetailsInput } from './screens.ts'

const countIn = (text: string) => typedCount(text) ?? 0

export default function CashDetailsSheet({ close, ...given }: ScreenProps<CashDetailsInput, CashDetails>) {
  const { initialDenominations: initial, preserveExplicitZero: keepsZero, contextLabel } = given
  const { configText } = useApp().get(Bhasha)
  const { done } = useTexts(commonTexts)
  // With 500 → 2 and 10 → 0, the field for 10 starts as "0" if zeros are kept and blank otherwise.
  // The starting values are numbers, which is why textOf turns them into strings.
  const [typed, setTyped] = useState<Partial<Record<Note, string>>>(() =>
    Object.fromEntries([...(initial ?? [])].filter(([, count]) => count > 0 || (keepsZero && count === 0))),
  )
  // Building on the value before keeps quick changes from overwriting each other, and lets the
  // callback stay the same between renders.
  const type = useCallback((note: Note, text: string) => setTyped((before) => ({ ...before, [note]: text })), [])
  const textOf = (note: Note) => String(typed[note] ?? '')
  const isInvalid = keepsZero && NOTES.some((note) => countIn(textOf(note)) > MOST_OF_A_NOTE)
  // If zeros are kept, "0" gives 0 and a blank gives undefined; if not, both give undefined.
  const counted = notesFrom((note) => {
    const text = textOf(note).trim()
    return text !== '' && (keepsZero || countIn(text) > 0) ? countIn(text) : undefined
  })
  const total = rupeesOf(counted)
  return (
    <div className={shared.stack8}>
      <SheetHead title={configText('cash.details_title')} />
      {contextLabel && (
        <p className={styles.context} data-testid="cash-details-context">
          {contextLabel}
        </p>
      )}
      <p className={shared.soft14}>{configText('cash.note_counts')}</p>
      <NoteCounts
        notes={NOTES}
        textOf={textOf}
        onType={type}
        maxLength={keepsZero ? 12 : undefined}
        testId="cash-note"
      />
      <SumLine label={configText('cash.total_cash')} amount={formatRupees(total, { paise: 'cut', sign: '₹ ' })} />
      <V2Button
        label={given.actionLabel ?? done}
        minHeight={52}
        testId="cash-details-apply"
        onTap={isInvalid ? undefined : () => close({ denominations: counted, total })}
      />
    </div>
  )
}
