/*
 * Shows the excise figures as a page of analytics: score, licences, reports, codes, fees and
 * performance. The screen refreshes the provider and ExciseView waits for the result, after which
 * Cards reads each part straight from ExciseProvider. Counts such as active or uploaded are
 * derived here by subtraction, and the small components below only draw what they are given.
 * Undefined stands for "not loaded" all the way down and must not be turned into 0.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useEffect, useState } from 'react'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatWholeRupees, sumRupees } from '#core/money/rupees.ts'
import type { ComplianceDashboard } from '#data/stock/excise/ComplianceDashboard.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { RefreshIcon, TrendFlatIcon, TrendIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ExcisePage } from '../ExcisePage.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { FEE_PER_BOTTLE, percentOf, scoreBand, shownScore, TONES, tint, trendText } from '../exciseFigures.ts'
import { Figures, Panel } from '../Panel.tsx'
import type { PageOfHome } from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'
import { allOf } from './allOf.ts'

export default observer(function ExciseAnalyticsScreen({ close, menu }: ScreenProps<PageOfHome>) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const excise = useApp().get(ExciseProvider)
  // Refreshes on each mounting. The void makes the effect return nothing, as React accepts only a
  // cleanup function there.
  useEffect(() => void excise.refreshAll(), [excise])
  const [period, setPeriod] = useState<'week' | 'month' | 'year'>('month')
  const refresh = <IconButton label={common.refresh} icon={<RefreshIcon width={24} />} onTap={excise.refreshAll} />
  const periods = [
    { value: 'week', label: t.week },
    { value: 'month', label: t.month },
    { value: 'year', label: t.year },
  ] as const
  // Cards takes the provider instead of the loaded value, so the function given to ExciseView
  // ignores its argument.
  return (
    <ExcisePage
      pad="16px 16px 24px"
      title={t.analyticsTitle}
      onBack={close}
      menu={menu}
      actions={refresh}
      onRefresh={excise.refreshAll}
    >
      <ExciseView of={allOf(excise)} failed={t.dashboardNotLoaded}>
        {() => (
          <div className={styles.cards} data-testid="excise-analytics">
            <Segment items={periods} value={period} label={t.period} onPick={setPeriod} />
            <Cards excise={excise} />
          </div>
        )}
      </ExciseView>
    </ExcisePage>
  )
})

/** What couldn't be had has no card. */
const Cards = observer(function Cards({ excise }: { excise: ExciseProvider }) {
  // Rendered within ExciseView and not by the screen directly, so it needs to be an observer
  // itself to follow the provider's changes.
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  useNow()
  const { dashboard, licenses, dailyReports, securityCodeStats, complianceScore: score } = excise
  // Each is undefined until its part has loaded, and then its panel is left out. An empty list is
  // truthy, so a shop without licences still gets the panel, with zeros.
  const [all, reports, codes] = [licenses.value, dailyReports.value, securityCodeStats.value]
  // What is left after subtracting these counts as active or uploaded. With 8 licences, 2 of them
  // expired, the panel shows 6 active and a rate of 75%. The subtraction holds only as long as
  // both lists are drawn from the full ones.
  const [expired, pending] = [excise.expiredLicenses.length, excise.pendingUploadReports.length]
  return (
    <>
      {score !== undefined && <Trend score={score} />}
      {all && (
        <Panel title={t.licenseAnalytics}>
          <KeyValue label={t.totalLicenses} value={all.length} tone={TONES.blue} />
          <KeyValue label={t.activeLicenses} value={all.length - expired} tone={TONES.green} />
          <KeyValue label={t.expiringSoon} value={excise.expiringSoonLicenses.length} tone={TONES.orange} />
          <KeyValue label={older.expired} value={expired} tone={TONES.red} />
          <Rate label={t.complianceRate} rate={percentOf(all.length - expired, all.length)} tone={TONES.green} />
        </Panel>
      )}
      {reports && (
        <Panel title={t.reportAnalytics}>
          <KeyValue label={t.totalReports} value={reports.length} tone={TONES.teal} />
          <KeyValue label={t.uploaded} value={reports.length - pending} tone={TONES.green} />
          <KeyValue label={t.pendingUpload} value={pending} tone={TONES.orange} />
          <Rate label={t.uploadRate} rate={percentOf(reports.length - pending, reports.length)} tone={TONES.teal} />
        </Panel>
      )}
      {codes && (
        <Panel title={t.codeAnalytics}>
          <KeyValue label={t.totalCodes} value={codes.totalCodes} tone={TONES.purple} />
          <KeyValue label={t.inStock} value={codes.inStock} tone={TONES.green} />
          <KeyValue label={t.sold} value={codes.sold} tone={TONES.blue} />
          <KeyValue label={t.damaged} value={codes.damaged} tone={TONES.red} />
          <Rate label={t.utilizationRate} rate={percentOf(codes.sold, codes.totalCodes)} tone={TONES.purple} />
        </Panel>
      )}
      <Fees monthly={all && sumRupees(all.map(({ monthlyFee }) => monthlyFee))} sold={codes?.sold} />
      {dashboard.value && <Performance dashboard={dashboard.value} score={score} licenses={all?.length} />}
    </>
  )
})

function Trend({ score }: { score: number }) {
  const t = useTexts(excisePageTexts)
  // The rising arrow starts at exactly 90; 89 gets the flat one. The banner's colour comes from
  // scoreBand and the badge's words from trendText, so a change of this threshold doesn't move
  // those.
  const Icon = score >= 90 ? TrendIcon : TrendFlatIcon
  // The --ink-soft set around the figures is inherited by what lies inside, so it affects this
  // banner and no other Figures.
  return (
    <section
      className={`${styles.banner} ${styles.rounded}`}
      style={{ '--tone': scoreBand(score).tone } as CSSProperties}
    >
      <b>{t.complianceTrend}</b>
      <span className={styles.badge} data-testid="excise-trend">
        <Icon width={20} />
        {trendText(score)}
      </span>
      <div style={{ width: '100%', '--ink-soft': '#fff' } as CSSProperties}>
        <Figures
          isBig
          items={[
            { label: t.current, value: shownScore(score) },
            { label: t.average, value: '85' },
            { label: t.target, value: '95' },
          ]}
        />
      </div>
    </section>
  )
}

/**
 * The rate is a percentage from 0 to 100, not a share of 1. The text cuts off the fraction while
 * the bar keeps it: 199 of 200 is 99.5, which reads 99%, so 100% isn't claimed before everything
 * is done.
 */
const Rate = ({ label, rate, tone }: { label: string; rate: number; tone: string }) => (
  <div className={styles.rate}>
    <p>
      {label} <span style={{ color: tone }}>{Math.trunc(rate)}%</span>
    </p>
    <ProgressBar done={rate} total={100} label={label} height={8} color={tone} track={tint(tone)} />
  </div>
)

/**
 * Adds the licences' monthly fees to the fee on sold bottles. The two come from separate loads,
 * and either may be missing.
 */
function Fees({ monthly, sold }: { monthly: number | undefined; sold: number | undefined }) {
  const t = useTexts(excisePageTexts)
  // Compared with undefined because 0 sold bottles is a known amount and gives a fee of 0, not a
  // dash.
  const consideration = sold === undefined ? undefined : sold * FEE_PER_BOTTLE
  // A total needs both parts. With 5,000 of monthly fees and no count of sold bottles it stays a
  // dash, since 5,000 alone would pass for the full sum. With 0 sold it is 5,000.
  const total = monthly === undefined || consideration === undefined ? undefined : monthly + consideration
  const text = (fee: number | undefined) => (fee === undefined ? '—' : formatWholeRupees(fee))
  return (
    <Panel title={t.financialAnalytics} testId="excise-fees">
      <KeyValue label={t.monthlyLicenseFees} value={text(monthly)} tone={TONES.blue} />
      <KeyValue label={t.considerationFees} value={text(consideration)} tone={TONES.green} />
      <KeyValue strong label={t.totalFees} value={text(total)} tone={TONES.orange} />
    </Panel>
  )
}

interface PerformanceProps {
  dashboard: ComplianceDashboard
  /**
   * When undefined, the compliance tile is left out and the others remain.
   */
  score: number | undefined
  /**
   * The length of the loaded list. While it is undefined, the total shows the dashboard's active
   * count instead.
   */
  licenses: number | undefined
}

function Performance({ dashboard, score, licenses }: PerformanceProps) {
  const t = useTexts(excisePageTexts)
  // These two are the dashboard's own counts, whereas the panels above count the lists, so the
  // numbers can differ when one part is newer than the other.
  const { activeLicenses, pendingReports } = dashboard
  return (
    <Panel title={t.performance}>
      <SideBySide>
        {score !== undefined && (
          <Stat label={t.compliance} value={`${shownScore(score)}%`} tone={scoreBand(score).tone} />
        )}
        <Stat label={t.activeLicenses} value={String(activeLicenses)} tone={TONES.blue} />
        <Stat label={t.pendingReports} value={String(pendingReports)} tone={TONES.orange} />
        <Stat label={t.totalLicenses} value={String(licenses ?? activeLicenses)} tone={TONES.purple} />
      </SideBySide>
    </Panel>
  )
}
