/*
 * Draws a tappable card that tells how many things of one kind wait for approval. The count leads
 * to one of three looks: a number, a tick for none, or a question mark when it isn't known. The
 * caption says the same in words, which is why the big mark is hidden from screen readers.
 */
import type { ReactNode } from 'react'
import styles from '#classic/kit/home/home.module.css'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon } from '#kit/icons.ts'

interface Props {
  title: string
  /** How many wait; undefined when nobody knows. */
  count: number | undefined
  icon: ReactNode
  testId?: string
  onTap: () => unknown
}

/** Stands beside another one in a row, as wide as that. */
export function HomeApprovalCard({ title, count, icon, testId, onTap }: Props) {
  // Kept apart from the unknown case, so that a count which couldn't be had never reads "All
  // clear". When false, both flags become undefined below: React then leaves the attribute out,
  // where a plain false would be written as "false".
  const isWaiting = count !== undefined && count >= 1
  const isUnknown = count === undefined
  return (
    <Tap
      className={styles.approval}
      data-waiting={isWaiting || undefined}
      data-unknown={isUnknown || undefined}
      testId={testId}
      onTap={onTap}
    >
      <span className={styles.approvalTop}>
        <span className={styles.tile}>{icon}</span>
        <span className={styles.count} aria-hidden="true">
          {isWaiting ? count : isUnknown ? '?' : <CheckIcon width={18} />}
        </span>
      </span>
      <b>{title}</b>
      <span className={styles.caption}>{isWaiting ? `${count} pending` : isUnknown ? '—' : 'All clear'}</span>
    </Tap>
  )
}
