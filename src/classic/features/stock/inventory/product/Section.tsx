/*
 * Lays out a titled block: icon and title share one heading above the children.
 */
import type { ReactNode } from 'react'
import styles from './product.module.css'

export const Section = ({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h3>
      {icon}
      {title}
    </h3>
    {children}
  </section>
)
