/*
 * Draws a card with an icon, a title, an optional subtitle and an arrow, and answers a tap with a
 * medium haptic. Without `fill` no inline background is set, which leaves it to the stylesheet.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon } from '#kit/icons.ts'
import styles from './inventory.module.css'

interface Props {
  icon: ReactNode
  title: string
  subtitle?: string
  fill?: string
  testId: string
  onTap: () => unknown
}

/** A way to more goods, where it is what one needs most. */
export const BigCard = ({ icon, title, subtitle, fill, testId, onTap }: Props) => (
  <Tap
    className={styles.big}
    style={{ background: fill } as CSSProperties}
    haptic="medium"
    testId={testId}
    onTap={onTap}
  >
    <span className={styles.bigIcon} aria-hidden="true">
      {icon}
    </span>
    <span>
      <b>{title}</b>
      {subtitle && <small>{subtitle}</small>}
    </span>
    <NextIcon width={24} />
  </Tap>
)
