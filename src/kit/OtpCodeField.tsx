import { type ChangeEvent, type KeyboardEvent, type MouseEvent, type Ref, useState } from 'react'
import styles from './OtpCodeField.module.css'
import { OtpOverflowFormatter } from './OtpOverflowFormatter.ts'

interface OtpCodeFieldProps {
  /** Read aloud. */
  label: string
  value: string
  onChange: (code: string) => void
  /** All six digits are there, typed, pasted or filled in. */
  onCompleted?: (code: string) => void
  /** The keyboard's action. */
  onSubmit?: () => void
  disabled?: boolean
  /** The last code was refused. */
  hasError?: boolean
  /** A side of a box, as in CSS. The boxes spread over the whole width. */
  boxSize?: string
  /** Of the frame; the field itself has it with "-0". */
  testId?: string
  ref?: Ref<HTMLInputElement>
}

const BOXES = [0, 1, 2, 3, 4, 5] as const

/** Six boxes for a code. Below them lies one real field, so that pasting and the phone's own filling in work. */
export function OtpCodeField({
  label,
  value,
  onChange,
  onCompleted,
  onSubmit,
  boxSize = '48px',
  ...props
}: OtpCodeFieldProps) {
  const { disabled = false, hasError = false, testId, ref } = props
  const [at, setAt] = useState(0)
  const [hasFocus, setFocus] = useState(false)
  // A refused code may have been taken away since.
  const current = hasFocus && !disabled ? Math.min(at, value.length, 5) : undefined

  const change = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const typed = target.value
    // A code pasted over a wrong one ends at the cursor. What follows is left of the wrong one.
    const end = typed.length > value.length + 1 ? (target.selectionStart ?? typed.length) : typed.length
    const code = OtpOverflowFormatter(value, typed.slice(0, end))
    if (code !== typed) target.value = code
    if (code === value && typed.length > code.length) return
    const offset = target.selectionStart ?? code.length
    // Typing in the middle goes on over the digits that follow.
    const isInside = offset < code.length
    if (isInside) target.setSelectionRange(offset, offset + 1)
    setAt(offset)
    onChange(code)
    // Half corrected, a code would be checked in vain, and too many wrong ones lock the number.
    if (code.length === 6 && !(isInside && value.length === 6)) onCompleted?.(code)
  }
  const choose = ({ currentTarget: field, clientX, detail }: MouseEvent<HTMLInputElement>) => {
    // A click without a pointer comes from a screen reader, which moves the cursor itself.
    if (detail === 0) return
    const { left, width } = field.getBoundingClientRect()
    const box = Math.max(0, Math.min(5, Math.floor(((clientX - left) / width) * 6)))
    if (box < value.length) field.setSelectionRange(box, box + 1)
    else field.setSelectionRange(value.length, value.length)
  }
  const submit = (event: KeyboardEvent) => {
    if (event.key === 'Enter') onSubmit?.()
  }
  return (
    <div className={styles.frame} data-testid={testId} data-error={hasError || undefined}>
      <div className={styles.boxes} style={{ '--box': boxSize } as object} aria-hidden="true">
        {BOXES.map((box) => (
          <span key={box} className={styles.box} data-current={box === current || undefined}>
            {value[box] ?? (box === current && <BlinkingCursor />)}
          </span>
        ))}
      </div>
      <input
        ref={ref}
        className={styles.input}
        data-testid={testId && `${testId}-0`}
        aria-label={label}
        aria-invalid={hasError || undefined}
        inputMode="numeric"
        enterKeyHint="done"
        autoComplete="one-time-code"
        disabled={disabled}
        value={value}
        onChange={change}
        onClick={choose}
        onKeyDown={submit}
        onSelect={({ currentTarget }) => setAt(currentTarget.selectionStart ?? value.length)}
        onFocus={() => setFocus(true)}
        onBlur={() => setFocus(false)}
      />
    </div>
  )
}

export const BlinkingCursor = ({ colour }: { colour?: string }) => (
  <span className={styles.cursor} style={{ background: colour }} />
)
