/*
 * Shows a sheet with one text field and resolves a promise with the text that was typed, with
 * 'reset', or with undefined after Cancel. The form holds the text and its error; saving by button
 * or from the field runs the caller's `check` first and ends the sheet only when that finds
 * nothing wrong. Turning the text into a number is left to the caller.
 */
import { type ReactNode, useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { saleResultTexts } from '../texts/index.ts'
import styles from './sheets.module.css'

interface Question {
  readonly title: string
  readonly text: ReactNode
  readonly label: string
  readonly start?: string
  readonly hint?: string
  /** In rupees, which may have paise. */
  readonly isPrice?: boolean
  readonly save: string
  /** What is wrong with what was typed. */
  readonly check: (typed: string) => string | undefined
  /** In place of a new number. */
  readonly reset?: boolean
}

/** One number about one row. Answers what was typed. */
export const askRowNumber = (question: Question): Promise<string | 'reset' | undefined> =>
  showSheet<string>((close) => <NumberForm {...question} onEnd={close} />)

/**
 * `onEnd` without an argument means cancelled. 'reset' goes out by the same way and skips `check`,
 * so a caller has to compare for it before treating the answer as digits.
 */
function NumberForm({ onEnd, ...question }: Question & { onEnd: (typed?: string) => void }) {
  const { reset: resetLabel } = useTexts(saleResultTexts)
  const { cancel } = useTexts(commonTexts)
  const { title, text, label, start = '', hint, isPrice, save, check, reset } = question
  const [typed, setTyped] = useState(start)
  const [error, setError] = useState<string>()
  // A message from `check` keeps the sheet open and is shown at the field; the next attempt
  // replaces or clears it.
  const submit = () => {
    const wrong = check(typed)
    setError(wrong)
    if (!wrong) onEnd(typed)
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={title} />
      {text}
      <CustomTextField
        label={label}
        value={typed}
        hint={hint}
        prefix={isPrice ? '₹ ' : undefined}
        error={error}
        keyboard={isPrice ? 'decimal' : 'numeric'}
        filter={isPrice ? 'decimal2' : 'whole'}
        autoFocus
        testId="number-field"
        onChange={setTyped}
        onSubmit={submit}
      />
      <SideBySide min={90}>
        {reset && <CustomButton kind="outlined" danger label={resetLabel} onTap={() => onEnd('reset')} />}
        <CustomButton kind="outlined" label={cancel} onTap={() => onEnd()} />
        <CustomButton label={save} testId="number-save" onTap={submit} />
      </SideBySide>
    </div>
  )
}
