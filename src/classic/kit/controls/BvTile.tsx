/*
 * Two tappable boxes in the "bv" look, one with an icon and a label, the other with a label alone;
 * neither keeps any state.
 */
import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './BvTile.module.css'

interface BvTileProps {
  label: string
  icon: ReactNode
  /** The icon stands above the label, not beside it. */
  stacked?: boolean
  testId?: string
  onTap: () => unknown
}

/**
 * `stacked` only adds a class: the elements and their order stay the same, and the stylesheet does
 * the arranging.
 */
export const BvTile = ({ label, icon, stacked, testId, onTap }: BvTileProps) => (
  <Tap className={`${styles.tile} ${stacked ? styles.stacked : ''}`} data-look="bv" testId={testId} onTap={onTap}>
    <span className={styles.icon}>{icon}</span>
    <span className={styles.label} data-lines="1">
      {label}
    </span>
  </Tap>
)

interface OptionBoxProps {
  label: string
  testId?: string
  onTap: () => unknown
}

export const OptionBox = ({ label, testId, onTap }: OptionBoxProps) => (
  <Tap className={styles.option} data-look="bv" testId={testId} onTap={onTap}>
    {label}
  </Tap>
)
