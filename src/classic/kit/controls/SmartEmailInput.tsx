/*
 * An email field that has a valid address checked for being free. The caller owns the text; the
 * hook gets a key made from it and returns the answer and whether a check is running. From these
 * come one message below the field and one sign at its end. Leaving the field calls for the check
 * again.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { EmailValidator } from '#core/text/EmailValidator.ts'
import { Field } from '#kit/controls/Field.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import Mail from '~icons/ic/outline-email'
import { AvailabilityNote, AvailabilitySign } from './AvailabilityNote.tsx'
import { controlTexts } from './texts/index.ts'
import { useAvailability } from './useAvailability.ts'

const EXAMPLE = 'ramesh@example.com'

/**
 * `isValid` isn't read by the field, which judges the text itself before it asks.
 */
export interface EmailValidationResult {
  readonly isValid: boolean
  readonly isAvailable: boolean
  readonly message: string
  /** Said in place of “available”. */
  readonly instead?: string
}

interface SmartEmailInputProps {
  value: string
  onChange: (text: string) => void
  /** Is the address free? A throw is a lost line: it is said, and asked again later. */
  onCheckAvailability?: (address: string) => Promise<EmailValidationResult>
  label?: string
  hint?: string
  debounceMs?: number
  testId?: string
}

export const SmartEmailInput = observer(function SmartEmailInput({ value, onChange, ...props }: SmartEmailInputProps) {
  const { onCheckAvailability, debounceMs = 800 } = props
  const t = useTexts(controlTexts)
  const [hasFocus, setFocus] = useState(false)
  // Only the checks use the trimmed address; `onChange` passes the text on with its spaces.
  const address = value.trim()
  const isValid = EmailValidator.isValid(address)
  const { answer, isChecking, askAgain } = useAvailability<EmailValidationResult>({
    key: isValid ? address.toLowerCase() : undefined,
    check: onCheckAvailability && (() => onCheckAvailability(address)),
    whenFailed: { isValid: true, isAvailable: false, message: t.networkError },
    pauseMs: debounceMs,
  })
  // The first case that fits wins: a refusal or a failed line, then a running check, then the good
  // answer. The example appears only in a focused field that is still empty.
  const message =
    answer && !answer.isAvailable
      ? answer.message
      : isChecking
        ? t.checkingAvailability
        : answer
          ? (answer.instead ?? t.emailAvailable)
          : hasFocus && !value && t.example(EXAMPLE)
  return (
    <Field
      label={props.label ?? t.emailOptional}
      hint={props.hint ?? t.enterEmail}
      value={value}
      onChange={onChange}
      icon={<Mail />}
      keyboard="email"
      isGood={isValid}
      testId={props.testId}
      onFocus={() => setFocus(true)}
      onBlur={() => {
        setFocus(false)
        askAgain()
      }}
      trailing={isValid && <AvailabilitySign isChecking={isChecking} free={answer?.isAvailable} />}
      message={message && <AvailabilityNote text={message} free={answer?.isAvailable} />}
    />
  )
})
