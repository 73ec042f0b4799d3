import { observer } from 'mobx-react-lite'
import { type CSSProperties, useEffect, useState } from 'react'
import type { ComplianceDashboard } from '#classic/data/reports/excise/ComplianceDashboard.ts'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { RefreshIcon, TrendFlatIcon, TrendIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { FEE_PER_BOTTLE, rateOf, scoreBand, shownScore, TONES, tint, trendText } from '../exciseFigures.ts'
import { Figures, Panel } from '../Panel.tsx'
import type { PageOfHome } from '../screens.ts'
import { allOf } from './allOf.ts'

const PERIODS = [
  { value: 'week', label: 'Week' },
  { value: 'month', label: 'Month' },
  { value: 'year', label: 'Year' },
] as const

export default observer(function ExciseAnalyticsScreen({ close, menu }: ScreenProps<PageOfHome>) {
  const excise = useApp().get(ExciseProvider)
  useEffect(() => void excise.refreshAll(), [excise])
  const [period, setPeriod] = useState<(typeof PERIODS)[number]['value']>('month')
  const refresh = (
    <IconButton
      label="Refresh"
      icon={<RefreshIcon width={24} height={24} aria-hidden="true" />}
      onTap={excise.refreshAll}
    />
  )
  return (
    <Page
      look="older"
      pad="16px 16px 24px"
      top={<ExciseBar title="Analytics & Insights" close={close} menu={menu} actions={refresh} />}
      onRefresh={excise.refreshAll}
    >
      <ExciseView of={allOf(excise)} failed="Error loading dashboard">
        {() => (
          <div className={styles.cards} data-testid="excise-analytics">
            <Segment items={PERIODS} value={period} label="Period" onPick={setPeriod} />
            <Cards excise={excise} />
          </div>
        )}
      </ExciseView>
    </Page>
  )
})

/** What couldn't be had has no card. */
const Cards = observer(function Cards({ excise }: { excise: ExciseProvider }) {
  useNow()
  const { dashboard, licenses, dailyReports, securityCodeStats } = excise
  const [all, reports, codes] = [licenses.value, dailyReports.value, securityCodeStats.value]
  const [expired, pending] = [excise.expiredLicenses.length, excise.pendingUploadReports.length]
  return (
    <>
      {dashboard.value && <Trend score={dashboard.value.complianceScore} />}
      {all && (
        <Panel title="License Analytics">
          <KeyValue label="Total Licenses" value={all.length} tone={TONES.blue} />
          <KeyValue label="Active Licenses" value={all.length - expired} tone={TONES.green} />
          <KeyValue label="Expiring Soon" value={excise.expiringSoonLicenses.length} tone={TONES.orange} />
          <KeyValue label="Expired" value={expired} tone={TONES.red} />
          <Rate label="Compliance Rate" rate={rateOf(all.length - expired, all.length)} tone={TONES.green} />
        </Panel>
      )}
      {reports && (
        <Panel title="Report Analytics">
          <KeyValue label="Total Reports" value={reports.length} tone={TONES.teal} />
          <KeyValue label="Uploaded" value={reports.length - pending} tone={TONES.green} />
          <KeyValue label="Pending Upload" value={pending} tone={TONES.orange} />
          <Rate label="Upload Rate" rate={rateOf(reports.length - pending, reports.length)} tone={TONES.teal} />
        </Panel>
      )}
      {codes && (
        <Panel title="Security Code Analytics">
          <KeyValue label="Total Codes" value={codes.totalCodes} tone={TONES.purple} />
          <KeyValue label="In Stock" value={codes.inStock} tone={TONES.green} />
          <KeyValue label="Sold" value={codes.sold} tone={TONES.blue} />
          <KeyValue label="Damaged" value={codes.damaged} tone={TONES.red} />
          <Rate label="Utilization Rate" rate={rateOf(codes.sold, codes.totalCodes)} tone={TONES.purple} />
        </Panel>
      )}
      <Fees monthly={all?.reduce((sum, { monthlyFee }) => sum + monthlyFee, 0)} sold={codes?.sold} />
      {dashboard.value && <Performance dashboard={dashboard.value} licenses={all?.length} />}
    </>
  )
})

function Trend({ score }: { score: number }) {
  const Icon = score >= 90 ? TrendIcon : TrendFlatIcon
  return (
    <section
      className={`${styles.banner} ${styles.rounded}`}
      style={{ '--tone': scoreBand(score).tone } as CSSProperties}
    >
      <b>Compliance Trend</b>
      <span className={styles.badge} data-testid="excise-trend">
        <Icon width={20} height={20} aria-hidden="true" />
        {trendText(score)}
      </span>
      <div style={{ width: '100%', '--ink-soft': '#fff' } as CSSProperties}>
        <Figures
          isBig
          items={[
            { label: 'Current', value: shownScore(score) },
            { label: 'Average', value: '85' },
            { label: 'Target', value: '95' },
          ]}
        />
      </div>
    </section>
  )
}

const Rate = ({ label, rate, tone }: { label: string; rate: number; tone: string }) => (
  <div className={styles.rate}>
    <p>
      {label} <span style={{ color: tone }}>{Math.trunc(rate)}%</span>
    </p>
    <ProgressBar done={rate} total={100} label={label} height={8} color={tone} track={tint(tone)} />
  </div>
)

function Fees({ monthly, sold }: { monthly: number | undefined; sold: number | undefined }) {
  const consideration = sold === undefined ? undefined : sold * FEE_PER_BOTTLE
  const total = monthly === undefined || consideration === undefined ? undefined : monthly + consideration
  const text = (fee: number | undefined) => (fee === undefined ? '—' : formatWholeRupees(fee))
  return (
    <Panel title="Financial Analytics" testId="excise-fees">
      <KeyValue label="Monthly License Fees" value={text(monthly)} tone={TONES.blue} />
      <KeyValue label="Consideration Fees" value={text(consideration)} tone={TONES.green} />
      <KeyValue strong label="Total Fees" value={text(total)} tone={TONES.orange} />
    </Panel>
  )
}

interface PerformanceProps {
  dashboard: ComplianceDashboard
  licenses: number | undefined
}

function Performance({ dashboard, licenses }: PerformanceProps) {
  const { complianceScore: score, activeLicenses, pendingReports } = dashboard
  return (
    <Panel title="Performance Metrics">
      <SideBySide>
        <Stat label="Compliance" value={`${shownScore(score)}%`} tone={scoreBand(score).tone} />
        <Stat label="Active Licenses" value={String(activeLicenses)} tone={TONES.blue} />
        <Stat label="Pending Reports" value={String(pendingReports)} tone={TONES.orange} />
        <Stat label="Total Licenses" value={String(licenses ?? activeLicenses)} tone={TONES.purple} />
      </SideBySide>
    </Panel>
  )
}
