/*
 * Draws an icon and a label as one button, in a colour that the caller picks.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './QuickActionButton.module.css'

interface Props {
  label: string
  /**
   * Hidden from screen readers, so the label alone must say what the button does.
   */
  icon: ReactNode
  /**
   * Handed to the stylesheet as `--tone`.
   */
  color: string
  testId?: string
  onTap: () => unknown
}

/** One of a row of things that are done often. */
export const QuickActionButton = ({ label, icon, color, testId, onTap }: Props) => (
  <Tap
    className={styles.action}
    data-look="older"
    style={{ '--tone': color } as CSSProperties}
    testId={testId}
    onTap={onTap}
  >
    <span className={styles.icon} aria-hidden="true">
      {icon}
    </span>
    {label}
  </Tap>
)
