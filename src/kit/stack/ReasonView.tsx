import { useState } from 'react'
import { Field } from '../controls/Field.tsx'
import { AskView } from './AskView.tsx'
import type { ReasonQuestion } from './askReason.tsx'

export function ReasonView({
  label,
  hint,
  required,
  maxLength,
  fieldTestId,
  onAnswer,
  ...question
}: ReasonQuestion & { onAnswer: (reason: string | undefined) => void }) {
  const [typed, setTyped] = useState('')
  const reason = typed.trim()
  return (
    <AskView
      {...question}
      canSayYes={!required || reason !== ''}
      onAnswer={(yes) => onAnswer(yes ? reason : undefined)}
    >
      <Field
        label={label}
        hint={hint}
        lines={3}
        autoFocus
        maxLength={maxLength}
        testId={fieldTestId}
        value={typed}
        onChange={setTyped}
      />
    </AskView>
  )
}
