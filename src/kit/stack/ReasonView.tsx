import { useState } from 'react'
import { Field } from '../controls/Field.tsx'
import { AskView } from './AskView.tsx'
import type { ReasonQuestion } from './askReason.tsx'
import { snack } from './snack.ts'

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
  onAnswer,
  ...question
}: ReasonQuestion & { onAnswer: (reason: string | undefined) => void }) {
  const [typed, setTyped] = useState(before)
  const reason = typed.trim()
  return (
    <AskView
      {...question}
      canSayYes={reason.length >= minLength}
      onAnswer={(yes) => {
        if (yes && missing && !reason) snack(missing, { tone: 'warning', look: 'older', ms: 4000 })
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
    </AskView>
  )
}
