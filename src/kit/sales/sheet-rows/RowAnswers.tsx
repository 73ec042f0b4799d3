/*
 * Picks what to show for one row, in a fixed order: a ring while it is busy, a repeat button while
 * its outcome is unsure, `BinaSujhaav` when it has no suggestion or is disputed, and otherwise two
 * buttons. The order matters, since a row can be in several of these states at once. Each button
 * drawn here answers through `onCount` with the row's id and a quantity.
 */
import { observer } from 'mobx-react-lite'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BinaSujhaav } from './BinaSujhaav.tsx'
import type { readRow } from './readRow.ts'
import styles from './rows.module.css'

export interface RowAnswersProps {
  sheet: CheckedSheet
  row: ReturnType<typeof readRow>
  words: {
    readonly count: string
    readonly correctAsItIs: string
    readonly valueIsCorrect: (value: number) => string
    readonly makeItValue: (value: string) => string
  }
  look: 'v2' | 'older'
  onCount: (row: string, quantity: number) => unknown
}

/** What can be said about a row that somebody has to look at. */
export const RowAnswers = observer(function RowAnswers({ sheet, row, words, look, onCount }: RowAnswersProps) {
  const t = useTexts(formTexts)
  const { id, ginti, sujhaav, isBusy, isUnsure, isDisputed, isTooMuch } = row
  // Comes first, so that the row offers no second answer while one is being sent.
  if (isBusy) {
    return (
      <div className={styles.busy}>
        <Ring size={20} />
      </div>
    )
  }
  const button = { look, kind: 'outlined', minHeight: 42, fontSize: 15.5 } as const
  // The repeat sends the count that the row already has, not the suggested one.
  if (isUnsure) {
    return (
      <div className={styles.unsure}>
        <p role="status">{t.notKnownYet}</p>
        <Button {...button} label={t.checkAgain} testId={`parcha-dobara-${id}`} onTap={() => onCount(id, ginti)} />
      </div>
    )
  }
  // What was suggested may be more than the shelf holds, too.
  if (sujhaav === undefined || isDisputed) {
    // Only undefined means no suggestion; a suggested 0 gets its button below.
    const answer = { sheet, id, ginti, isTooMuch, words, look, onCount }
    return <BinaSujhaav {...answer} />
  }
  // With a count of 12 and a suggestion of 10, the first button sends 10 and the second 12.
  return (
    <div className={styles.answers}>
      <Button
        {...button}
        label={words.makeItValue(String(sujhaav))}
        testId={`parcha-sujhaav-${id}`}
        onTap={() => onCount(id, sujhaav)}
      />
      <Button
        {...button}
        label={words.valueIsCorrect(ginti)}
        testId={`parcha-waisa-${id}`}
        onTap={() => onCount(id, ginti)}
      />
    </div>
  )
})
