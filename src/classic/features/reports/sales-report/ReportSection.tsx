import type { ReactNode } from 'react'
import { Section } from '#classic/kit/layout/Section.tsx'
import { Card } from '#kit/layout/Card.tsx'
import styles from './salesReport.module.css'

/** One part of the report: rows on a card. */
export const ReportSection = ({ children, ...head }: { icon: ReactNode; title: string; children: ReactNode }) => (
  <Section {...head}>
    <Card pad="0 14px">
      <div className={styles.rows}>{children}</div>
    </Card>
  </Section>
)
