import type { ReactNode } from 'react'
import { Card } from '#kit/layout/Card.tsx'
import styles from './salesReport.module.css'

/** One part of the report under its heading. */
export const Section = ({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.heading}>
      <span aria-hidden="true">{icon}</span>
      {title}
    </h2>
    <Card pad="0 14px">
      <div className={styles.rows}>{children}</div>
    </Card>
  </section>
)
