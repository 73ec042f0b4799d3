/*
 * Draws the compliance score as a dial on a coloured banner, with a badge for the status beneath.
 * Colour and word come from scoreBand, the badge's icon from thresholds of its own.
 */
import type { CSSProperties } from 'react'
import { Dial } from '#classic/kit/layout/Dial.tsx'
import type { ComplianceDashboard } from '#data/stock/excise/ComplianceDashboard.ts'
import { CheckCircleIcon, ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { scoreBand, shownScore } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

export function ComplianceScoreCard({ dashboard }: { dashboard: ComplianceDashboard }) {
  const t = useTexts(excisePageTexts)
  // The score runs to 100, and the dial takes a share of 1: 85 becomes 0.85.
  const { complianceScore: score, complianceStatus } = dashboard
  const { tone, word } = scoreBand(score)
  // The server has no other language.
  const known: Readonly<Record<string, string>> = {
    'License expired': t.licenseExpired,
    'Reports pending': t.reportsPending,
    Compliant: t.compliant,
  }
  // 90 gets the tick, 89 and 70 the warning, 69 the error mark.
  const Icon = score >= 90 ? CheckCircleIcon : score >= 70 ? WarningIcon : ErrorMarkIcon
  return (
    <section
      className={`${styles.banner} ${styles.rounded}`}
      style={{ '--tone': tone } as CSSProperties}
      data-testid="excise-score"
    >
      <b>{t.complianceScore}</b>
      <Dial
        share={score / 100}
        label={t.complianceScore}
        size={180}
        stroke={12}
        tone="#fff"
        track="rgb(255 255 255 / 20%)"
      >
        <div className={styles.score}>{shownScore(score)}</div>
        {t[word]}
      </Dial>
      <span className={styles.badge}>
        <Icon width={20} />
        {known[complianceStatus] ?? complianceStatus}
      </span>
    </section>
  )
}
