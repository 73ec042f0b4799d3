/*
 * Draws a labelled chip that is a button when it gets `onTap` and a plain span when it doesn't.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './cards.module.css'

interface Props {
  label: string
  tone: string
  icon?: ReactNode
  after?: ReactNode
  /**
   * Puts a ring in place of the icon.
   */
  isBusy?: boolean
  testId?: string
  /** Without it the chip only shows. */
  onTap?: () => unknown
}

/** A chip on a card that does something about its row. */
export function ActionChip({ label, tone, icon, after, isBusy, testId, onTap }: Props) {
  const style = { '--tone': tone } as CSSProperties
  const content = (
    <>
      {isBusy ? <Ring size={16} /> : icon}
      <span>{label}</span>
      {after}
    </>
  )
  // While busy, the chip stays a `Tap` but loses its handler, so a second tap can't start the same
  // work twice. `isBusy || undefined` leaves `aria-busy` out altogether when nothing is going on.
  return onTap ? (
    <Tap
      className={styles.action}
      style={style}
      data-reach
      aria-busy={isBusy || undefined}
      haptic="light"
      testId={testId}
      onTap={isBusy ? undefined : onTap}
    >
      {content}
    </Tap>
  ) : (
    <span className={styles.action} style={style} data-testid={testId}>
      {content}
    </span>
  )
}
