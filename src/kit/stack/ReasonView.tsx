/*
 * Asks for a reason in a text field, and answers with the trimmed text on yes or `undefined` on
 * no.
 */
import { useState } from 'react'
import { Field } from '../controls/Field.tsx'
import { FormError } from '../layout/FormError.tsx'
import { AskView } from './AskView.tsx'
import type { ReasonQuestion } from './askReason.tsx'

export function ReasonView({
  label,
  hint,
  typed: before = '',
  required,
  missing,
  minLength = required ? 1 : 0,
  maxLength,
  counted,
  fieldTestId,
  missingTestId,
  onAnswer,
  ...question
}: ReasonQuestion & { onAnswer: (reason: string | undefined) => void }) {
  const [typed, setTyped] = useState(before)
  // Also the key of `FormError`, so each further try mounts the message anew.
  const [tries, setTries] = useState(0)
  const reason = typed.trim()
  return (
    <AskView
      {...question}
      canSayYes={reason.length >= minLength}
      onAnswer={(yes) => {
        // With `missing` given, a yes on blanks alone shows that text and leaves the question
        // open. Without it, the answer is an empty string.
        if (yes && missing && !reason) setTries(tries + 1)
        else onAnswer(yes ? reason : undefined)
      }}
    >
      <Field
        label={label}
        hint={hint}
        lines={3}
        autoFocus
        maxLength={maxLength}
        message={counted && `${typed.length}/${maxLength}`}
        testId={fieldTestId}
        value={typed}
        onChange={setTyped}
      />
      <FormError key={tries} text={tries > 0 && !reason ? missing : undefined} testId={missingTestId} />
    </AskView>
  )
}
