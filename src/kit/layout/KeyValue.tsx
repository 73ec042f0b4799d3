import type { CSSProperties, ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import styles from './KeyValue.module.css'

interface KeyValueProps {
  label: ReactNode
  value: ReactNode
  strong?: boolean
  big?: boolean
  /** A line above it. */
  line?: boolean
  /** The value's colour. */
  tone?: string | undefined
  fill?: string | undefined
  /** The label's width; without it the value stands at the end edge. */
  labelWidth?: number | undefined
  icon?: ReactNode
  /** The label keeps its whole width, and a value that is too long for the rest ends in dots. */
  isCut?: boolean
  look?: LookName
  testId?: string
}

/** A label and its value on one line. A long value wraps and leaves the label its place. */
export const KeyValue = ({ label, value, strong, big, line, tone, fill, labelWidth, ...props }: KeyValueProps) => (
  <div
    className={styles.pair}
    data-look={props.look}
    data-strong={strong || undefined}
    data-big={big || undefined}
    data-line={line || undefined}
    data-filled={fill ? '' : undefined}
    data-cut={props.isCut || undefined}
    data-fixed={labelWidth === undefined ? undefined : ''}
    style={{ '--tone': tone, '--label': labelWidth && `${labelWidth}px`, backgroundColor: fill } as CSSProperties}
    data-testid={props.testId}
  >
    <span className={styles.label}>{label}</span>
    <span className={styles.value}>{value}</span>
    {props.icon}
  </div>
)

/** A line of the newer forms. */
export const V2FormRow = ({ label, value, big }: Pick<KeyValueProps, 'label' | 'value' | 'big'>) => (
  <KeyValue label={label} value={value} big={big} look="v2" />
)

/** A line of the chat-first screens. */
export const BvKV = (props: Omit<KeyValueProps, 'look' | 'big'>) => <KeyValue {...props} look="bv" />
