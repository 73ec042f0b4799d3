/*
 * Draws the home page of the excise reports: score, key figures, alerts, shortcuts and a summary.
 * The screen asks ExciseProvider to refresh everything and lets ExciseView decide when there is
 * something to show. Dashboard then reads the provider's parts one by one, so a part that hasn't
 * loaded leaves out its card or passes on undefined. Taps lead to the screens for licences,
 * reports, codes and settings.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import type { ComplianceDashboard } from '#data/stock/excise/ComplianceDashboard.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { QrIcon, RefreshIcon, SettingsIcon, SparkleIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ExcisePage } from '../ExcisePage.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { figure, shownScore, TONES } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import {
  dailyReportListScreen,
  exciseSettingsScreen,
  licenseListScreen,
  type PageOfHome,
  securityCodeScannerScreen,
} from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'
import { AlertsCard } from './AlertsCard.tsx'
import { allOf } from './allOf.ts'
import { ComplianceScoreCard } from './ComplianceScoreCard.tsx'
import { ConsiderationFeeCard, LicenseStatusCard, ReportStatusCard, SecurityCodeStatsCard } from './StatusCards.tsx'

export default observer(function ComplianceDashboardScreen({ close, menu }: ScreenProps<PageOfHome>) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const excise = useApp().get(ExciseProvider)
  // Runs on each mounting, even when the provider holds values from before. The void keeps the
  // promise from being returned, since React would take it for a cleanup function.
  useEffect(() => void excise.refreshAll(), [excise])
  const actions = (
    <>
      <IconButton
        label={common.refresh}
        icon={<RefreshIcon width={24} />}
        testId="excise-refresh"
        onTap={excise.refreshAll}
      />
      <IconButton
        label={common.settings}
        icon={<SettingsIcon width={24} />}
        testId="excise-settings"
        onTap={() => open(exciseSettingsScreen)}
      />
    </>
  )
  // ExciseView's value isn't used: it just decides whether Dashboard is drawn. The button and the
  // pull both call refreshAll as a bare function, so it has to work without its object.
  return (
    <ExcisePage
      pad="16px 16px 24px"
      title="Brevanto"
      onBack={close}
      menu={menu}
      actions={actions}
      onRefresh={excise.refreshAll}
    >
      <ExciseView of={allOf(excise)} failed={t.dashboardNotLoaded}>
        {() => <Dashboard excise={excise} />}
      </ExciseView>
    </ExcisePage>
  )
})

/**
 * An observer of its own, because it is rendered by the view inside the screen and its reads
 * wouldn't be tracked by the screen's observer.
 */
const Dashboard = observer(function Dashboard({ excise }: { excise: ExciseProvider }) {
  const t = useTexts(excisePageTexts)
  const { dashboard, licenses, dailyReports, securityCodeStats: stats } = excise
  // A number even while the reports aren't there, so the header passes it on just when
  // dailyReports.value exists. Otherwise "not known" would look like "none pending".
  const pending = excise.pendingUploadReports.length
  // Stays undefined until the licences have loaded. An empty list is truthy and gives 0. Of 5
  // licences with 2 expired, 3 are active; those expiring soon still count among them.
  const active = licenses.value && licenses.value.length - excise.expiredLicenses.length
  // Compared with undefined and not tested for truth, since 0 is a real score that has to be
  // shown. It decides whether the score card appears and fills the header, while the card draws
  // the score inside the dashboard value.
  const score = excise.complianceScore
  return (
    <div className={styles.cards}>
      {dashboard.value && score !== undefined && <ComplianceScoreCard dashboard={dashboard.value} />}
      <div style={{ marginInline: -12 }}>
        <CollapsibleSummary
          id="compliance"
          testId="excise-summary"
          header={
            <span className={shared.chips8}>
              <Stat as="inline" label={t.licenses} value={figure(licenses.value?.length)} />
              <Stat as="inline" label={t.activeShort} value={figure(active)} />
              <Stat as="inline" label={t.pendingReportsShort} value={figure(dailyReports.value && pending)} />
              <Stat as="inline" label={t.compliance} value={score === undefined ? '—' : `${shownScore(score)}%`} />
            </span>
          }
        >
          <SideBySide>
            <LicenseStatusCard
              active={active}
              expiringSoon={excise.expiringSoonLicenses.length}
              onTap={() => open(licenseListScreen)}
            />
            <ReportStatusCard
              pending={pending}
              uploaded={dailyReports.value && dailyReports.value.length - pending}
              onTap={() => open(dailyReportListScreen)}
            />
            {stats.value && <SecurityCodeStatsCard stats={stats.value} onTap={() => open(securityCodeScannerScreen)} />}
            <ConsiderationFeeCard sold={stats.value?.sold} />
          </SideBySide>
        </CollapsibleSummary>
      </div>
      <AlertsCard excise={excise} />
      <Panel title={t.quickActions}>
        <SideBySide min={200}>
          <CustomButton
            label={t.generateReport}
            icon={<SparkleIcon />}
            accent={TONES.blue}
            testId="excise-to-reports"
            onTap={() => open(dailyReportListScreen)}
          />
          <CustomButton
            label={t.scanCode}
            icon={<QrIcon />}
            accent={TONES.purple}
            testId="excise-to-codes"
            onTap={() => open(securityCodeScannerScreen)}
          />
        </SideBySide>
      </Panel>
      {dashboard.value && <Summary dashboard={dashboard.value} licenses={licenses.value?.length} />}
    </div>
  )
})

interface SummaryProps {
  dashboard: ComplianceDashboard
  /**
   * Undefined while the list of licences hasn't loaded; the total then falls back to the
   * dashboard's active count. A loaded empty list stays 0, because ?? doesn't replace it.
   */
  licenses: number | undefined
}

function Summary({ dashboard, licenses }: SummaryProps) {
  const t = useTexts(excisePageTexts)
  const { activeLicenses, pendingReports, lastReportDate } = dashboard
  const now = useNow()
  const { age } = useDates()
  // Without a last report date this stays empty and the row shows a dash. The pattern d/M/yyyy
  // would write 5 March 2024 as 5/3/2024.
  const updated = lastReportDate && age(lastReportDate, 'short', { now, older: { date: 'd/M/yyyy' } })
  return (
    <Panel title={t.complianceSummary} testId="excise-compliance">
      <KeyValue label={t.totalLicenses} value={licenses ?? activeLicenses} />
      <KeyValue label={t.activeLicenses} value={activeLicenses} />
      <KeyValue label={t.pendingReports} value={pendingReports} />
      <KeyValue label={t.lastUpdated} value={updated ?? '—'} />
    </Panel>
  )
}
