import type { CSSProperties } from 'react'
import type { ComplianceDashboard } from '#classic/data/reports/excise/ComplianceDashboard.ts'
import { Dial } from '#classic/kit/layout/Dial.tsx'
import { CheckCircleIcon, ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import styles from '../excise.module.css'
import { scoreBand, shownScore } from '../exciseFigures.ts'

export function ComplianceScoreCard({ dashboard }: { dashboard: ComplianceDashboard }) {
  const { complianceScore: score, complianceStatus } = dashboard
  const { tone, word } = scoreBand(score)
  const Icon = score >= 90 ? CheckCircleIcon : score >= 70 ? WarningIcon : ErrorMarkIcon
  return (
    <section
      className={`${styles.banner} ${styles.rounded}`}
      style={{ '--tone': tone } as CSSProperties}
      data-testid="excise-score"
    >
      <b>Compliance Score</b>
      <Dial
        share={score / 100}
        label="Compliance Score"
        size={180}
        stroke={12}
        tone="#fff"
        track="rgb(255 255 255 / 20%)"
      >
        <div className={styles.score}>{shownScore(score)}</div>
        {word}
      </Dial>
      <span className={styles.badge}>
        <Icon width={20} height={20} aria-hidden="true" />
        {complianceStatus}
      </span>
    </section>
  )
}
