/*
 * Lays out a chat's top bar: a way back, the avatar with title and subtitle, and whatever actions
 * the caller hands in. The middle part is a button if there are details to open and plain content
 * if not.
 */
import type { ReactNode } from 'react'
import { Tap } from '../controls/Tap.tsx'
import { BackButton } from '../layout/TopBar.tsx'
import styles from './SaleChatHeader.module.css'

interface Props {
  title: string
  subtitle?: string
  avatar: ReactNode
  /**
   * Without it there is no back button, and the bar is marked with `data-first` for its styles.
   */
  onBack?: (() => void) | undefined
  /** Opens the chat's details. */
  details?: { readonly hint: string; readonly onTap: () => unknown } | undefined
  actions?: ReactNode
}

/** The bar above a chat: who it is with, and what can be done there. */
export function SaleChatHeader({ title, subtitle, avatar, onBack, details, actions }: Props) {
  // Built once, since it goes into either the button or the plain box; both carry the same class
  // and test id.
  const who = (
    <>
      {avatar}
      <span className={styles.words}>
        <h1>{title}</h1>
        {subtitle && <span data-testid="chat-header-sub">{subtitle}</span>}
      </span>
    </>
  )
  return (
    <header className={styles.bar} data-first={onBack ? undefined : ''}>
      {onBack && <BackButton onBack={onBack} testId="v2-peeche" />}
      {details ? (
        <Tap className={styles.title} title={details.hint} testId="chat-header-title" onTap={details.onTap}>
          {who}
        </Tap>
      ) : (
        <div className={styles.title} data-testid="chat-header-title">
          {who}
        </div>
      )}
      <div className={styles.actions}>{actions}</div>
    </header>
  )
}
