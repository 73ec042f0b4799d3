import type { CSSProperties, ReactNode } from 'react'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './ModernFAB.module.css'

interface Props {
  label: string
  /** Read aloud where the icon alone is shown. */
  name?: string
  icon: ReactNode
  /** Only the ring turns, and taps do nothing. */
  busy?: boolean
  /** Another colour than the look's own. */
  color?: string
  testId?: string
  onTap?: (() => unknown) | undefined
}

/** Floats over the lower end of a page. The page's list needs some room below its last row. */
export function ModernFAB({ label, name, icon, busy = false, color, testId, onTap }: Props) {
  const { haptics } = useApp().platform
  const tap = busy ? undefined : onTap
  return (
    <Tap
      className={styles.fab}
      data-look="older"
      style={{ '--fill': color } as CSSProperties}
      aria-label={label ? undefined : name}
      aria-busy={busy || undefined}
      testId={testId}
      onPointerDown={tap && (() => haptics.selection())}
      onTap={tap}
    >
      {busy ? <Ring size={20} /> : icon}
      {label}
    </Tap>
  )
}
