import type { ReactNode } from 'react'
import { Tag } from '#kit/controls/Tag.tsx'
import styles from './Section.module.css'

interface Props {
  icon?: ReactNode
  title: string
  /** How much of it there is, in words. */
  count?: string | undefined
  children: ReactNode
}

/** One part of a page, under its heading. */
export const Section = ({ icon, title, count, children }: Props) => (
  <section className={styles.section}>
    <h3>
      {icon}
      {title}
      {count && <Tag label={count} />}
    </h3>
    {children}
  </section>
)
