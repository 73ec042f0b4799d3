import type { CSSProperties } from 'react'
import { CountInput } from '#kit/controls/CountInput.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import styles from './NumberStepper.module.css'

interface NumberStepperProps {
  value: number
  min?: number
  max?: number | undefined
  /** The side of a button, and the height of the row. */
  size?: number
  valueColor?: string
  onChange: (value: number) => void
  onTapValue?: () => unknown
  /** What stands in the field, where the number can be typed too. */
  typed?: string
  onType?: (digits: string) => void
  /** Somebody is about to type. */
  onFocus?: () => void
  /** Held instead of tapped: some lines go back to 0 so. */
  onLongMinus?: () => void
  /** What is counted, read aloud with the field. */
  label?: string
  minusLabel?: string
  plusLabel?: string
  /** The value's; the buttons add "-minus" and "-plus". */
  testId?: string
}

export function NumberStepper({
  value,
  min = 0,
  max = Number.POSITIVE_INFINITY,
  size = 44,
  ...props
}: NumberStepperProps) {
  const {
    valueColor,
    onChange,
    onTapValue,
    typed,
    onType,
    onLongMinus,
    minusLabel = '−',
    plusLabel = '+',
    testId,
  } = props
  const hold = useLongPress(onLongMinus)
  const step = (by: number, isAllowed: boolean) => (isAllowed ? () => onChange(value + by) : undefined)
  const key = (name: string) => testId && `${testId}-${name}`
  const style = { '--size': `${size}px`, '--value': valueColor } as CSSProperties
  return (
    <div className={styles.stepper} data-look="bv" style={style}>
      <Tap
        {...hold}
        className={styles.step}
        data-reach
        aria-label={minusLabel}
        testId={key('minus')}
        onTap={step(-1, value > min)}
      >
        −
      </Tap>
      {onType ? (
        <CountInput
          className={styles.value}
          aria-label={props.label}
          data-testid={testId}
          value={typed ?? `${value}`}
          onFocus={props.onFocus}
          onType={onType}
        />
      ) : onTapValue ? (
        <Tap className={styles.value} data-reach testId={testId} onTap={onTapValue}>
          {value}
        </Tap>
      ) : (
        <output className={styles.value} data-testid={testId}>
          {value}
        </output>
      )}
      <Tap className={styles.step} data-reach aria-label={plusLabel} testId={key('plus')} onTap={step(1, value < max)}>
        +
      </Tap>
    </div>
  )
}

/** The chat-first screens' stepper. */
export function BvStepper(props: Omit<NumberStepperProps, 'minusLabel' | 'plusLabel'>) {
  const t = useTexts(kitTexts)
  return <NumberStepper {...props} minusLabel={t.less} plusLabel={t.more} />
}
