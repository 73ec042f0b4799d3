/*
 * Lays out the parts of a group's pages: a card around one styled container, and a head with an h2
 * followed by whatever is passed along, such as a count.
 */
import type { ReactNode } from 'react'
import { Card } from '#kit/layout/Card.tsx'
import styles from './groups.module.css'

/** What belongs together in a group's pages. */
export const GroupSection = ({ testId, children }: { testId?: string; children: ReactNode }) => (
  <Card look="v2" gap="0 0 12px" pad={14} {...(testId && { testId })}>
    <div className={styles.section}>{children}</div>
  </Card>
)

export const SectionHead = ({ title, children }: { title: ReactNode; children?: ReactNode }) => (
  <div className={styles.head}>
    <h2 className={styles.heading}>{title}</h2>
    {children}
  </div>
)
