/*
 * Shows the revenue of the chosen day or range, the number of entries, whether the salesman has
 * submitted his own, and how much of the stock was sold. All of it comes from the dashboard's
 * summary, and each part copes with its absence. A tap on the card or on its button first shares
 * the day of the SalesmanDayState and then opens the entry of sales.
 */
import { observer } from 'mobx-react-lite'
import { salesEntrySetupScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { SaleIcon, TrendIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import type { MySubmissionStatus } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { Coverage } from '../coverage/Coverage.tsx'
import type { SalesmanDayState } from '../SalesmanDayState.ts'
import { dayAmount } from '../salesmanFigures.ts'
import styles from './cards.module.css'
import { CardAmount, HomeCard } from './HomeCard.tsx'

export const SalesCard = observer(function SalesCard({ state }: { state: SalesmanDayState }) {
  const { salesSummary } = useTexts(workTexts)
  const { enterDailySale } = useTexts(salesTexts)
  // While isLoading is true the amount gives way to a placeholder, even if an older summary is
  // still there.
  const { summary, isLoading } = useApp().get(DashboardProvider)
  const entries = summary?.todaysSales.totalSales ?? 0
  const enter = () => {
    // Another page may have chosen another day since.
    state.share()
    return open(salesEntrySetupScreen)
  }
  // Without a status of his own the mark is empty, and HomeCard puts its arrow there. The button's
  // navy wins over the card's accent, because HomeCard spreads the button's props after it.
  // Coverage is left out when nothing is stocked, as it would read "0 of 0".
  return (
    <HomeCard
      title={salesSummary}
      icon={<TrendIcon />}
      accent="var(--accent)"
      mark={summary?.myStatus && <MyStatus {...summary.myStatus} />}
      button={{ label: enterDailySale, icon: <SaleIcon />, accent: 'var(--navy)' }}
      testId="home-sales"
      onTap={enter}
    >
      <span className={styles.figures}>
        <span>
          <CardAmount text={summary && dayAmount(summary.totalRevenue)} isLoading={isLoading} />
          <span className={shared.soft12}>{entries < 1 ? 'Tap to view history' : `${entries} entries`}</span>
        </span>
        <svg className={styles.trend} viewBox="0 0 60 48" aria-hidden="true">
          <path d="M2 40 L14 30 L25 34 L37 18 L47 22 L58 6" />
        </svg>
      </span>
      {summary && summary.totalStockedProducts > 0 && <Coverage summary={summary} />}
    </HomeCard>
  )
})

/**
 * Any status but "submitted" reads NOT SUBMITTED. Once submitted, the state of the record says
 * more: "approved" is shown as APPROVED, and an empty one falls back to SUBMITTED.
 */
const MyStatus = ({ status, recordStatus }: Pick<MySubmissionStatus, 'status' | 'recordStatus'>) =>
  status === 'submitted' ? (
    <Tag
      label={(recordStatus || status).toUpperCase()}
      ink="var(--green-deep)"
      fill="var(--good-fill)"
      testId="home-my-status"
    />
  ) : (
    <Tag label="NOT SUBMITTED" ink="var(--bv-warn-ink)" fill="var(--orange-wash)" testId="home-my-status" />
  )
