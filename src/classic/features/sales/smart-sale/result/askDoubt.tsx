/*
 * Shows one doubtful figure in a dialog and hands the answer back through a promise. askDoubt
 * pushes QuickCheck onto the page stack and gives it the close callback as onReply, so a reply
 * both shuts the dialog and settles the promise. Nothing is written to the sale here: whoever
 * awaits the promise has to apply the reply.
 */
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Told } from '#classic/kit/stack/tell.tsx'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { CheckIcon, HelpIcon } from '#kit/icons.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { DoubtReply, PendingDoubt } from './DoubtQueue.ts'
import type { ResultState } from './ResultState.ts'
import styles from './result.module.css'
import { fieldName } from './rows/rowFigures.ts'
import { saleResultTexts } from './texts/index.ts'

/** Asks about one cell. undefined when it was closed without an answer. */
export function askDoubt(
  { texts }: Pick<ResultState, 'texts'>,
  doubt: PendingDoubt,
  number: number,
  of: number,
): Promise<DoubtReply | undefined> {
  // Texts come from the state that was passed in, because this is a plain function and can't call
  // useTexts as the component below does.
  const { quickCheck, placeOf } = texts.of(saleResultTexts)
  return pageStack.push<DoubtReply>({
    as: 'dialog',
    shape: { label: quickCheck, dismissable: 'back' },
    // Going back settles with undefined, while Skip settles with a reply whose value is undefined,
    // so the caller can tell the two apart.
    content: (close) => <QuickCheck pending={doubt} place={placeOf(number, of)} onReply={close} />,
  })
}

interface Props {
  pending: PendingDoubt
  place: string
  onReply: (reply: DoubtReply) => void
}

function QuickCheck({ pending: { row, doubt }, place, onReply }: Props) {
  const t = useTexts(saleResultTexts)
  const older = useTexts(olderTexts)
  const { suggested, aiValue, field, humanText } = doubt
  // Starts from the suggestion, else from what the AI read, else empty. A 0 is kept as "0", since
  // ?? passes over only null and undefined.
  const [typed, setTyped] = useState(`${suggested ?? aiValue ?? ''}`)
  const [error, setError] = useState<string>()
  const save = () => {
    // Whole numbers only: " 12 " is taken as 12, while an empty field, "-3" and "1.5" set the
    // error and leave the dialog open. A typed number counts as not accepted even when it equals
    // the suggestion; only the accept button reports true.
    if (/^\d+$/.test(typed.trim())) onReply({ value: Number(typed), acceptedSuggested: false })
    else setError(t.enterNumber)
  }
  return (
    <DialogFrame
      title={
        <>
          <HelpIcon width={24} />
          <span>
            {t.quickCheck}
            <small className={styles.place} data-testid="doubt-place">
              {place}
            </small>
          </span>
        </>
      }
    >
      <Told>
        <Strip tone="plain">
          <b>{shownName(useTexts(readSaleTexts), row.brandName)}</b>
          <small>{humanText}</small>
        </Strip>
        {suggested !== undefined && <Strip tone="good">{t.suggested(suggested)}</Strip>}
        <CustomTextField
          label={t.correctValue(fieldName(t, older, field))}
          value={typed}
          error={error}
          keyboard="numeric"
          testId="doubt-value"
          onChange={setTyped}
          onSubmit={save}
        />
      </Told>
      {suggested !== undefined && (
        <CustomButton
          icon={<CheckIcon />}
          label={t.accept(suggested)}
          testId="doubt-accept"
          onTap={() => onReply({ value: suggested, acceptedSuggested: true })}
        />
      )}
      <CustomButton kind="outlined" label={older.save} testId="doubt-save" onTap={save} />
      <CustomButton
        kind="text"
        label={t.skip}
        testId="doubt-skip"
        onTap={() => onReply({ value: undefined, acceptedSuggested: false })}
      />
    </DialogFrame>
  )
}
