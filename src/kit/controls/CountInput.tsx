import type { InputHTMLAttributes } from 'react'
import { nameNextKey, toNextField } from './toNextField.ts'
import { filterTyped, fitting, keepAccepted, markText } from './typedText.ts'

interface CountInputProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange'> {
  value: string
  onType: (count: string) => void
}

const whole = (text: string) => filterTyped('whole', text)

/** A bare field for how many there are. */
export const CountInput = ({ value, maxLength, onType, onFocus, ...native }: CountInputProps) => (
  <input
    inputMode="numeric"
    autoComplete="off"
    // Otherwise the next number would be typed behind this one.
    onKeyDown={toNextField}
    {...native}
    value={value}
    onFocus={(event) => {
      markText(event)
      nameNextKey(event)
      onFocus?.(event)
    }}
    onChange={({ target }) => onType(keepAccepted(target, fitting(whole, maxLength, value), value))}
  />
)
