import type { ReactNode } from 'react'
import styles from './catalogue.module.css'

/** One block of a filter sheet. Nothing without a choice. */
export const FilterSection = ({
  title,
  isPlain,
  children,
}: {
  title: string
  isPlain?: boolean
  children: ReactNode
}) =>
  Array.isArray(children) && children.length === 0 ? null : (
    <section className={styles.section}>
      <h3>{title}</h3>
      <div className={isPlain ? undefined : styles.chips}>{children}</div>
    </section>
  )
