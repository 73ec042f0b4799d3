import type { ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import { Tap } from '../controls/Tap.tsx'
import styles from './Row.module.css'

export interface RowProps {
  /** An icon, a picture, a box to tick. */
  lead?: ReactNode
  title: ReactNode
  /** Several stand below each other. */
  sub?: ReactNode | readonly ReactNode[]
  /** Beside the title, at the end: an `Amount`, a time. */
  side?: ReactNode
  /** After everything. */
  trail?: ReactNode
  /** One of several that can be chosen. */
  selected?: boolean
  danger?: boolean
  chevron?: boolean
  minHeight?: number
  /** What a card says: the card brings the space around it, and is what one taps. */
  inCard?: boolean
  /** A line above it, for several in a card or on the bare page. */
  line?: boolean
  look?: LookName
  testId?: string | undefined
  /** Without it the row only shows. */
  onTap?: (() => unknown) | undefined
}

/** A line in a list. */
export function Row({
  lead,
  title,
  sub,
  side,
  trail,
  selected,
  danger,
  chevron,
  inCard,
  line,
  onTap,
  ...props
}: RowProps) {
  const shared = {
    className: styles.row,
    'data-look': props.look,
    'data-danger': danger || undefined,
    'data-chevron': chevron || undefined,
    'data-in-card': inCard || undefined,
    'data-line': line || undefined,
    style: props.minHeight ? { minHeight: props.minHeight } : undefined,
  }
  const content = (
    <>
      {lead && <span className={styles.lead}>{lead}</span>}
      <span className={styles.words}>
        <span className={styles.title}>{title}</span>
        {[sub].flat().map(
          (one, at) =>
            one && (
              // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
              <span key={at} className={styles.sub}>
                {one}
              </span>
            ),
        )}
      </span>
      {side && <span className={styles.side}>{side}</span>}
      {trail}
    </>
  )
  return onTap ? (
    <Tap {...shared} aria-pressed={selected} testId={props.testId} onTap={onTap}>
      {content}
    </Tap>
  ) : (
    <div {...shared} data-testid={props.testId}>
      {content}
    </div>
  )
}
