import { type ChangeEvent, type FocusEvent, type KeyboardEvent, type ReactNode, type Ref, useId } from 'react'
import { plainText } from '#core/text/plainText.ts'
import type { LookName } from '#kit/theme/LookName.ts'
import styles from './Field.module.css'
import { nameNextKey, toNextField } from './toNextField.ts'
import { type Accept, acceptedBy, fitting, keepAccepted, markText, type TypedFilter } from './typedText.ts'

export interface FieldProps {
  label: string
  /** The label is only read aloud, and stands inside the field while that is empty. */
  isLabelHidden?: boolean
  /** The label stands at its side, for short amounts one below the other. */
  isBeside?: boolean
  /** What is typed is the figure for which the form is there. */
  isBig?: boolean
  /** Said behind the label: "(optional)". */
  note?: string | undefined
  value: string
  onChange?: (text: string) => void
  hint?: string | undefined
  error?: string | undefined
  /** A word below the field that is no error. */
  message?: ReactNode
  /** What stands in the field is known to be right. */
  isGood?: boolean
  /** Marked in red, while the form as a whole says what is wrong. */
  isWrong?: boolean
  icon?: ReactNode
  prefix?: ReactNode
  trailing?: ReactNode
  /** More than one: the field grows with its text up to so many lines. */
  lines?: number
  keyboard?: 'text' | 'numeric' | 'decimal' | 'tel' | 'email' | 'url'
  /** What the keyboard's own action says. Without `onSubmit` it leads to the next field, and says so. */
  enterKey?: 'done' | 'send' | 'go' | 'search'
  filter?: TypedFilter | Accept
  maxLength?: number
  password?: boolean
  /** The value is a time of day ("07:05"), which the phone's own clock asks for. */
  isTime?: boolean
  /** What the phone may fill in: "tel", "name", "one-time-code". */
  autoComplete?: string
  autoCapitalize?: 'none' | 'sentences' | 'words' | 'characters'
  autoFocus?: boolean
  readOnly?: boolean
  disabled?: boolean
  /** The keyboard's action. In a field of several lines it takes the place of a new line. */
  onSubmit?: () => void
  onFocus?: () => void
  onBlur?: () => void
  look?: LookName
  testId?: string | undefined
  ref?: Ref<HTMLInputElement & HTMLTextAreaElement>
}

export function Field({ look = 'theme', lines = 1, ...props }: FieldProps) {
  const { label, isLabelHidden, note, value, onChange, hint, error, message, isWrong = Boolean(error) } = props
  const { keyboard, filter, maxLength, onSubmit } = props
  const leadsOn = lines === 1 && !onSubmit
  const id = useId()
  const accept = acceptedBy(filter, keyboard === 'numeric' || keyboard === 'decimal' || keyboard === 'tel')
  // Names are read without such marks, too: a pasted one that kept them would not be found again, and be entered twice.
  const typedIn = ({ value: text }: { value: string }) => (props.password ? text : plainText(text))
  const below = error || message
  const native = {
    id,
    ref: props.ref,
    className: styles.input,
    'data-testid': props.testId,
    value,
    placeholder: hint ?? (isLabelHidden ? label : undefined),
    inputMode: keyboard,
    enterKeyHint: props.enterKey,
    maxLength: accept ? undefined : maxLength,
    autoComplete: props.autoComplete ?? 'off',
    autoCapitalize: props.autoCapitalize,
    autoFocus: props.autoFocus,
    readOnly: props.readOnly || !onChange,
    disabled: props.disabled,
    // An element of its own for what is only spoken would be placed and drawn with each letter, in each row of a list.
    ...(isLabelHidden ? { 'aria-label': note ? `${label} ${note}` : label } : { 'aria-labelledby': `${id}-label` }),
    'aria-invalid': isWrong || undefined,
    'aria-describedby': below ? `${id}-below` : undefined,
    onFocus: (event: FocusEvent<HTMLInputElement | HTMLTextAreaElement>) => {
      if (props.isBeside) markText(event)
      if (leadsOn) nameNextKey(event)
      props.onFocus?.()
    },
    onBlur: props.onBlur,
    onKeyDown: (event: KeyboardEvent<HTMLInputElement | HTMLTextAreaElement>) => {
      if (leadsOn) toNextField(event)
      if (event.key !== 'Enter' || event.nativeEvent.isComposing || !onSubmit) return
      event.preventDefault()
      onSubmit()
    },
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      onChange?.(accept ? keepAccepted(event.target, fitting(accept, maxLength, value), value) : typedIn(event.target)),
  }
  return (
    <div
      className={`${styles.field} ${styles[look] ?? ''}`}
      data-look={look}
      data-beside={props.isBeside || undefined}
      data-big={props.isBig || undefined}
    >
      {!isLabelHidden && (
        <label id={`${id}-label`} className={styles.label} htmlFor={id}>
          {label}
          {note && <span className={styles.note}> {note}</span>}
        </label>
      )}
      {/* A tap on the ₹ or the icon is meant for the field, too. */}
      <label
        htmlFor={id}
        className={styles.box}
        data-grows={lines > 1 || undefined}
        data-error={isWrong || undefined}
        data-good={props.isGood || undefined}
      >
        {props.icon}
        {props.prefix}
        {lines > 1 ? (
          <textarea {...native} rows={lines} style={{ maxHeight: `calc(${lines}lh + 30px)` }} />
        ) : (
          <input {...native} type={props.password ? 'password' : props.isTime ? 'time' : 'text'} />
        )}
        {props.trailing}
      </label>
      {below && (
        <p id={`${id}-below`} className={styles.below} role={error ? 'alert' : 'status'}>
          {below}
        </p>
      )}
    </div>
  )
}

/** The newer screens' field. */
export const V2Field = (props: Omit<FieldProps, 'look'>) => <Field {...props} look="v2" />

/** The older forms' field. */
export const CustomTextField = (props: Omit<FieldProps, 'look'>) => <Field {...props} look="older" />

/** The newer forms' amount. What is typed is read by `readTypedRupees`, which knows what a pasted one brings along. */
export const V2AmountField = (props: Omit<FieldProps, 'look' | 'keyboard' | 'filter'>) => (
  <Field hint="₹0" {...props} look="v2" keyboard="decimal" filter="rupees" />
)

/** The older forms' amount: rupees with at most two decimals. What is typed is read by `readTypedRupees` and its like. */
export const AmountField = (props: Omit<FieldProps, 'prefix' | 'keyboard' | 'filter' | 'lines'>) => (
  <Field {...props} prefix="₹ " keyboard="decimal" filter="decimal2" />
)
