/*
 * Frames content under a heading, with the count as a tag beside the title when there is one.
 */
import type { ReactNode } from 'react'
import { Tag } from '#kit/controls/Tag.tsx'
import styles from './saleDetails.module.css'

export const Section = ({ title, count, children }: { title: string; count?: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h3>
      {title}
      {count && <Tag label={count} />}
    </h3>
    {children}
  </section>
)
