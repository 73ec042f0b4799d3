/*
 * Shows the label of the current value in a field and opens a list of the options on a tap. The
 * value belongs to the parent: a pick only calls onPick, and the field changes when the new value
 * comes back down.
 */
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { choose } from '#kit/stack/choose.tsx'
import styles from './product.module.css'

interface Props<T extends string> {
  label: string
  hint: string
  options: readonly { readonly value: T; readonly label: string }[]
  value: T | undefined
  disabled: boolean
  error?: string | undefined
  testId: string
  onPick: (value: T) => void
}

/** One of a list. Each option's test id is the field's, "-" and its label. */
export function Choice<T extends string>({ label, hint, options, value, disabled, error, testId, onPick }: Props<T>) {
  const pick = async () => {
    const shown = options.map((option) => ({ ...option, testId: `${testId}-${option.label}` }))
    const picked = await choose<T>({ title: label, options: shown, ...(value && { selected: value }) })
    // undefined means that the list was closed without a pick, so the old value stays.
    if (picked !== undefined) onPick(picked)
  }
  // Without an onTap the field can't open, which also holds when there are no options.
  return (
    <div>
      <PickField
        label={label}
        hint={hint}
        value={options.find((option) => option.value === value)?.label}
        testId={testId}
        onTap={disabled || options.length === 0 ? undefined : pick}
      />
      {error && (
        <p className={styles.wrong} role="alert">
          {error}
        </p>
      )}
    </div>
  )
}
