import { useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Told } from '#classic/kit/stack/tell.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { CheckIcon, HelpIcon } from '#kit/icons.ts'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { DoubtReply, PendingDoubt } from './DoubtQueue.ts'
import styles from './result.module.css'

/** Asks about one cell. undefined when it was closed without an answer. */
export const askDoubt = (doubt: PendingDoubt, number: number, of: number): Promise<DoubtReply | undefined> =>
  pageStack.push<DoubtReply>({
    as: 'dialog',
    shape: { label: 'Quick check', dismissable: 'back' },
    content: (close) => <QuickCheck pending={doubt} place={`${number} of ${of}`} onReply={close} />,
  })

interface Props {
  pending: PendingDoubt
  place: string
  onReply: (reply: DoubtReply) => void
}

function QuickCheck({ pending: { row, doubt }, place, onReply }: Props) {
  const { suggested, aiValue, field, humanText } = doubt
  const [typed, setTyped] = useState(`${suggested ?? aiValue ?? ''}`)
  const [error, setError] = useState<string>()
  const save = () => {
    if (/^\d+$/.test(typed.trim())) onReply({ value: Number(typed), acceptedSuggested: false })
    else setError('Enter a number')
  }
  return (
    <DialogFrame
      look="older"
      title={
        <>
          <HelpIcon width={24} height={24} aria-hidden="true" />
          <span>
            Quick check
            <small className={styles.place} data-testid="doubt-place">
              {place}
            </small>
          </span>
        </>
      }
    >
      <Told>
        <Strip tone="plain">
          <b>{row.brandName}</b>
          <small>{humanText}</small>
        </Strip>
        {suggested !== undefined && <Strip tone="good">Suggested: {suggested}</Strip>}
        <CustomTextField
          label={`Correct ${field}`}
          value={typed}
          error={error}
          keyboard="numeric"
          testId="doubt-value"
          onChange={setTyped}
          onSubmit={save}
        />
      </Told>
      {suggested !== undefined && (
        <Button
          look="older"
          icon={<CheckIcon aria-hidden="true" />}
          label={`Accept ${suggested}`}
          testId="doubt-accept"
          onTap={() => onReply({ value: suggested, acceptedSuggested: true })}
        />
      )}
      <Button look="older" kind="outlined" label="Save" testId="doubt-save" onTap={save} />
      <Button
        look="older"
        kind="text"
        label="Skip"
        testId="doubt-skip"
        onTap={() => onReply({ value: undefined, acceptedSuggested: false })}
      />
    </DialogFrame>
  )
}
