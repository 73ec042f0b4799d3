/*
 * Draws a tappable row of an icon, a label and a chevron, with a medium haptic.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon } from '#kit/icons.ts'
import styles from './HomeActionButton.module.css'

interface HomeActionButtonProps {
  label: string
  icon: ReactNode
  /** Another accent than the theme's primary colour. */
  color?: string
  testId?: string
  onTap: () => unknown
}

/**
 * Without a color React leaves --accent out of the style, so the stylesheet's own value holds. The
 * test id and the tap go straight on to Tap.
 */
export const HomeActionButton = ({ label, icon, color, testId, onTap }: HomeActionButtonProps) => (
  <Tap
    className={styles.row}
    data-look="older"
    style={{ '--accent': color } as CSSProperties}
    haptic="medium"
    testId={testId}
    onTap={onTap}
  >
    <span className={styles.icon}>{icon}</span>
    <span className={styles.label}>{label}</span>
    <NextIcon className={styles.chevron} />
  </Tap>
)
