import type { InputHTMLAttributes } from 'react'
import { filterTyped, keepAccepted, markText } from './typedText.ts'

interface CountInputProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'value' | 'onChange'> {
  value: string
  onType: (count: string) => void
}

/** A bare field for how many there are. */
export const CountInput = ({ value, onType, onFocus, ...native }: CountInputProps) => (
  <input
    inputMode="numeric"
    autoComplete="off"
    {...native}
    value={value}
    onFocus={(event) => {
      markText(event)
      onFocus?.(event)
    }}
    onChange={({ target }) => onType(keepAccepted(target, (text) => filterTyped('whole', text), value))}
  />
)
