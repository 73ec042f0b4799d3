import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './Strip.module.css'

/** guess: the server has taken it from elsewhere than the page. */
export type StripTone = 'bad' | 'warn' | 'good' | 'guess' | 'plain'

interface Props {
  tone: StripTone
  icon?: ReactNode
  /** What a tap does, in a word. */
  action?: string | undefined
  testId?: string
  onTap?: (() => unknown) | undefined
  children: ReactNode
}

/** What is to be said about a row or a page, and mostly put right with one tap. */
export function Strip({ tone, icon, action, testId, onTap, children }: Props) {
  const content = (
    <>
      {icon}
      <span>{children}</span>
      {action && <em>{action}</em>}
    </>
  )
  return onTap ? (
    <Tap className={styles.strip} data-tone={tone} haptic="selection" testId={testId} onTap={onTap}>
      {content}
    </Tap>
  ) : (
    <div className={styles.strip} data-tone={tone} data-testid={testId}>
      {content}
    </div>
  )
}
