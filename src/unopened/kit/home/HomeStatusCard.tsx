/*
 * Shows how far an entry has come, as one line with an icon, a title, a badge and perhaps an
 * amount. The status picks its words, colour and icon together from a table, and the colour
 * reaches the stylesheet as --tone.
 */
import type { CSSProperties } from 'react'
import styles from '#classic/kit/home/home.module.css'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { CancelledIcon, CancelMarkIcon, CheckMarkIcon, HelpIcon, HourglassIcon, NotePenIcon } from '#kit/icons.ts'

/** How far somebody's sale of a day is. */
export type EntryStatus = 'notSubmitted' | 'draft' | 'pending' | 'approved' | 'rejected'

/**
 * Each EntryStatus needs its entry here: for a missing one the lookup would give undefined, and
 * taking it apart in HomeStatusCard would throw.
 */
const STATES = {
  notSubmitted: { text: 'Not Submitted', tone: 'var(--red-live)', Icon: CancelMarkIcon },
  draft: { text: 'Draft Saved', tone: 'var(--blue-live)', Icon: NotePenIcon },
  pending: { text: 'Pending Approval', tone: 'var(--warn)', Icon: HourglassIcon },
  approved: { text: 'Approved', tone: 'var(--green-live)', Icon: CheckMarkIcon },
  rejected: { text: 'Rejected', tone: 'var(--red-live)', Icon: CancelledIcon },
} as const

/**
 * Stands outside the table because it is no status: it answers for undefined, so that not knowing
 * doesn't look like "Not Submitted".
 */
const UNKNOWN = { text: '—', tone: 'var(--ink-soft)', Icon: HelpIcon }

interface Props {
  title: string
  /** undefined when nobody knows. */
  status: EntryStatus | undefined
  /** In rupees. */
  amount?: number | undefined
}

/**
 * The amount doesn't depend on the status: it is drawn whenever it is given, 0 included.
 */
export function HomeStatusCard({ title, status, amount }: Props) {
  const { text, tone, Icon } = status ? STATES[status] : UNKNOWN
  return (
    <div className={styles.status} style={{ '--tone': tone } as CSSProperties} data-testid="home-status">
      <Icon width={18} />
      <span>{title}</span>
      <b className={styles.badge}>{text}</b>
      {amount !== undefined && <b className={styles.price}>{formatWholeRupees(amount)}</b>}
    </div>
  )
}
