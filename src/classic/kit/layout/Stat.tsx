import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './Stat.module.css'

interface StatProps {
  label: string
  value: string
  icon?: ReactNode
  /** The colour of the value and the icon. */
  tone?: string
  /** In a line of text, in a box of its own, or as the figure of the page. */
  as?: 'inline' | 'tile' | 'hero'
  testId?: string
  onTap?: (() => unknown) | undefined
}

/** One figure with its name. */
export function Stat({ label, value, icon, tone, as = 'tile', testId, onTap }: StatProps) {
  const shared = { className: `${styles.stat} ${styles[as]}`, style: { '--tone': tone } as CSSProperties }
  const content = (
    <>
      {icon && <span className={styles.icon}>{icon}</span>}
      <span className={styles.label}>{label}</span>
      <span className={styles.value}>{value}</span>
    </>
  )
  return onTap ? (
    <Tap {...shared} testId={testId} onTap={onTap}>
      {content}
    </Tap>
  ) : (
    <div {...shared} data-testid={testId}>
      {content}
    </div>
  )
}

interface BvMiniProps {
  label: string
  value: string
  error?: boolean
  /** Its share of the row's width. */
  flex?: number
  onSurface?: boolean
  testId?: string
  onTap?: (() => unknown) | undefined
}

/** A small figure of the chat-first screens, several in a row. */
export const BvMini = ({ label, value, error, flex = 1, onSurface, testId, onTap }: BvMiniProps) => (
  <Tap
    className={styles.mini}
    style={{ flex }}
    data-look="bv"
    data-error={error || undefined}
    data-surface={onSurface || undefined}
    testId={testId}
    onTap={onTap}
  >
    <span className={styles.miniLabel}>{label}</span>
    <span className={styles.miniValue}>{value}</span>
  </Tap>
)
