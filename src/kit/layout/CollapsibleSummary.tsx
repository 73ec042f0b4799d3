/*
 * Folds details away below a header that stays, and keeps the choice in the phone's preferences
 * for the next time.
 */
import { type ReactNode, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { Tap } from '../controls/Tap.tsx'
import { OpenIcon } from '../icons.ts'
import styles from './CollapsibleSummary.module.css'

interface Props {
  /** Under this name the phone remembers whether it was open. */
  id: string
  header: ReactNode
  testId?: string
  children: ReactNode
}

/** A card whose details open and close below its first line. */
export function CollapsibleSummary({ id, header, testId, children }: Props) {
  const { preferences } = useApp().platform
  const key = `summary_open_${id}`
  // Only a stored 'false' folds it, so it is open at first. This is read once, when mounted:
  // another `id` later wouldn't read again.
  const [isOpen, setOpen] = useState(() => preferences.getString(key) !== 'false')
  const toggle = () => {
    setOpen(!isOpen)
    preferences.setString(key, String(!isOpen))
  }
  // The details stay mounted while folded and keep their state; `inert` keeps focus and taps out
  // of them.
  return (
    <section className={styles.card} data-open={isOpen || undefined}>
      <Tap className={styles.header} aria-expanded={isOpen} testId={testId} onTap={toggle}>
        <span className={styles.words}>{header}</span>
        <OpenIcon className={styles.arrow} width={24} height={24} aria-hidden="true" />
      </Tap>
      <div className={styles.fold} inert={!isOpen}>
        <div className={styles.details}>{children}</div>
      </div>
    </section>
  )
}
