/*
 * Lays out a dashboard that has already been loaded: a folding summary, the insights if there are
 * any, then the tabs. The health score is worked out once and used both in the summary's header
 * and in the dial, so the two can't disagree. Everything here follows from the props; the one
 * thing that goes back up is the id of a dismissed insight.
 */
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Dial } from '#classic/kit/layout/Dial.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import type { FinanceMatrixDashboard } from '#data/money/finance-matrix/FinanceMatrixDashboard.ts'
import { formatCompactAmount, healthOf, healthScore } from '#data/money/finance-matrix/matrixFigures.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { Insights } from './Insights.tsx'
import { MatrixTabs } from './MatrixTabs.tsx'
import { MetricGrid } from './MetricGrid.tsx'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

interface Props {
  dashboard: FinanceMatrixDashboard
  onDismiss: (insightId: string) => unknown
}

export function MatrixView({ dashboard, onDismiss }: Props) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const { sales, cash, expenses, insights } = dashboard
  // A figure out of 100. A score of 72.6 reads "73%" in the header and "73" in the dial, while the
  // dial's arc gets the unrounded share 0.726.
  const score = healthScore(dashboard)
  const { tone } = healthOf(score)
  // The main figures in short, handed to the summary as its header, apart from the dial and the
  // grid that form its body.
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label={t.health} value={`${score.toFixed(0)}%`} tone={tone} testId="matrix-health" />
      <Stat as="inline" label={common.sales} value={`₹${formatCompactAmount(sales.totalAmount)}`} />
      <Stat as="inline" label={common.cash} value={`₹${formatCompactAmount(cash.actualBalance)}`} />
      <Stat as="inline" label={t.expenses} value={`₹${formatCompactAmount(expenses.totalSpent)}`} />
    </span>
  )
  return (
    <div className={styles.page}>
      <CollapsibleSummary id="finance_matrix" header={header}>
        <Health score={score} />
        <MetricGrid dashboard={dashboard} />
      </CollapsibleSummary>
      {insights.length > 0 && <Insights all={insights} onDismiss={onDismiss} />}
      <MatrixTabs dashboard={dashboard} />
    </div>
  )
}

function Health({ score }: { score: number }) {
  const t = useTexts(reportTexts)
  // The name is also a key of the report texts, so each name that healthOf can give needs a text.
  // The tone comes from the same call, which keeps word and colour in step.
  const { name, tone } = healthOf(score)
  return (
    <div className={styles.health} style={toned(tone)}>
      <Dial share={score / 100} label={t.businessHealth} size={80} stroke={8} tone={tone}>
        <b className={styles.score}>{score.toFixed(0)}</b>
        <small>%</small>
      </Dial>
      <div>
        <p>{t.businessHealth}</p>
        <p className={styles.state}>{t[name]}</p>
        <p className={styles.soft}>{t.healthBasis}</p>
      </div>
    </div>
  )
}
