import { useState } from 'react'
import { NOTES } from '#core/money/notes.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { MOST_OF_A_NOTE, type Note, notesFrom, rupeesOf } from '#data/money/cash/count/CountedNotes.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SumLine } from '#kit/layout/SumLine.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './CashDetailsSheet.module.css'
import { NoteCountField } from './NoteCountField.tsx'
import type { CashDetails, CashDetailsInput } from './screens.ts'

const countIn = (text: string) => Number(text.trim()) || 0

export default function CashDetailsSheet({ close, ...given }: ScreenProps<CashDetailsInput, CashDetails>) {
  const { initialDenominations: initial, preserveExplicitZero: keepsZero, contextLabel } = given
  const { configText } = useApp().get(Bhasha)
  const { done } = useTexts(commonTexts)
  const [typed, setTyped] = useState<Partial<Record<Note, string>>>(() =>
    Object.fromEntries([...(initial ?? [])].filter(([, count]) => count > 0 || (keepsZero && count === 0))),
  )
  const textOf = (note: Note) => String(typed[note] ?? '')
  const isInvalid = keepsZero && NOTES.some((note) => countIn(textOf(note)) > MOST_OF_A_NOTE)
  const counted = notesFrom((note) => {
    const text = textOf(note).trim()
    return text !== '' && (keepsZero || countIn(text) > 0) ? countIn(text) : undefined
  })
  const total = rupeesOf(counted)
  return (
    <div className={styles.sheet}>
      <SheetHead title={configText('cash.details_title')} />
      {contextLabel && (
        <p className={styles.context} data-testid="cash-details-context">
          {contextLabel}
        </p>
      )}
      <p className={styles.hint}>{configText('cash.note_counts')}</p>
      {NOTES.map((note) => (
        <div key={note} className={styles.row}>
          <span className={styles.count}>
            <b className={styles.note}>₹{note}</b>
            <span aria-hidden="true">×</span>
            <span className={styles.field}>
              <NoteCountField
                note={note}
                label={`₹${note}`}
                maxLength={keepsZero ? 12 : undefined}
                value={textOf(note)}
                onType={(text) => setTyped((before) => ({ ...before, [note]: text }))}
              />
            </span>
          </span>
          <span className={styles.amount} data-none={countIn(textOf(note)) === 0 || undefined}>
            <span aria-hidden="true">= </span>
            {formatRupees(note * countIn(textOf(note)), { paise: 'cut' })}
          </span>
        </div>
      ))}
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
