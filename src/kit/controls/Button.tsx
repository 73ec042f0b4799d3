import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import type { Haptics } from '#platform/haptics/Haptics.ts'
import styles from './Button.module.css'
import { Ring } from './Ring.tsx'
import { Tap } from './Tap.tsx'

export interface ButtonProps {
  label: string
  /** A second, smaller line. */
  sub?: string
  icon?: ReactNode
  /** Where it leads on. */
  isIconLast?: boolean
  kind?: 'filled' | 'outlined' | 'text'
  /** For what can't be taken back. */
  danger?: boolean
  /** Only the ring shows, and taps do nothing. */
  busy?: boolean
  minHeight?: number
  fontSize?: number
  radius?: number
  /** Another colour than the look's own. */
  accent?: string
  haptic?: keyof Haptics
  look?: LookName
  testId?: string
  /** While its promise runs, a second tap does nothing. Without it the button is disabled. */
  onTap?: (() => unknown) | undefined
}

/** As wide as its place allows; a text button as wide as its words. */
export function Button({ kind = 'filled', look = 'theme', busy = false, ...props }: ButtonProps) {
  const { label, sub, icon, isIconLast, danger, minHeight, fontSize, radius, accent, haptic, testId, onTap } = props
  return (
    <Tap
      ref={useFocusThroughBusy(busy)}
      className={`${styles.button} ${styles[kind]} ${styles[look] ?? ''}`}
      data-look={look}
      data-reach
      data-danger={danger || undefined}
      style={{ minHeight, fontSize, borderRadius: radius, '--accent': accent } as CSSProperties}
      aria-busy={busy || undefined}
      haptic={haptic}
      testId={testId}
      onTap={busy ? undefined : onTap}
    >
      <span className={styles.content} data-icon-last={isIconLast || undefined}>
        {icon}
        <span>
          {label}
          {sub && <span className={styles.sub}>{sub}</span>}
        </span>
      </span>
      {busy && (
        <span className={styles.busy}>
          <Ring size={look === 'bv' ? 16 : 20} />
        </span>
      )}
    </Tap>
  )
}

/** A disabled element loses the focus; after a failed try, Enter has to work again. */
function useFocusThroughBusy(busy: boolean) {
  const button = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    const element = button.current
    if (!busy || document.activeElement !== element) return
    return () => {
      if (document.activeElement === document.body) element?.focus({ preventScroll: true })
    }
  }, [busy])
  return button
}

type Outlined = { outlined?: boolean }

/** The newer screens' action. */
export const V2Button = ({ outlined, ...props }: Omit<ButtonProps, 'kind' | 'look'> & Outlined) => (
  <Button {...props} look="v2" kind={outlined ? 'outlined' : 'filled'} />
)

/** The chat-first screens' action. */
export const BvButton = ({ outlined, ...props }: Omit<ButtonProps, 'kind' | 'look'> & Outlined) => (
  <Button {...props} look="bv" kind={outlined ? 'outlined' : 'filled'} />
)

/** The older screens' main action: it fades and grows in, and is felt when tapped. */
export const PrimaryButton = (props: Omit<ButtonProps, 'kind' | 'look'>) => (
  <div className={styles.primary}>
    <Button minHeight={56} fontSize={16} haptic="medium" {...props} look="older" />
  </div>
)

/** The classic interface's action. */
export const CustomButton = (props: Omit<ButtonProps, 'look'>) => <Button {...props} look="older" />
