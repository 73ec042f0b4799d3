import type { ReactNode } from 'react'
import { V2FormCard } from '#kit/layout/Card.tsx'
import styles from './dayAccounts.module.css'

/** One subject of the day, under its title. */
export const AccountsCard = ({ title, testId, children }: { title?: string; testId?: string; children: ReactNode }) => (
  <V2FormCard testId={testId ?? ''}>
    <div className={styles.card}>
      {title && <h2 className={styles.title}>{title}</h2>}
      {children}
    </div>
  </V2FormCard>
)
