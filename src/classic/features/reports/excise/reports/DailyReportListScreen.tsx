/*
 * Lists the daily excise reports under two tabs, all and pending, and has a new one generated for
 * a chosen day. Opening the page loads the reports and makes sure the shops are there, since
 * generating needs a selected shop and the cards may need shop names. Generating runs in a fixed
 * order: ask the day, settle the shop, request the report, then open its detail screen. A page
 * left in the meantime drops the result without a message.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { DocumentIcon, SparkleIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ExcisePage } from '../ExcisePage.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { TONES } from '../exciseFigures.ts'
import { dailyReportDetailScreen, type PageOfHome } from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'
import { askReportDate } from './askReportDate.tsx'
import { DailyReportCard } from './DailyReportCard.tsx'

/**
 * Doubles as the value of the tab items, so a new tab needs a name here, an item in tabs and a
 * case in shown.
 */
type Tab = 'all' | 'pending'

/** As long as the app runs. */
let lastTab: Tab = 'all'

export default observer(function DailyReportList({ close, menu }: ScreenProps<PageOfHome>) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const excise = app.get(ExciseProvider)
  const shops = app.get(ShopSelectionProvider)
  const { dailyReports } = excise
  // Starts from the tab used last, so coming back to the page does not fall back to all reports.
  const [tab, setTab] = useState(lastTab)
  // A ref and not state: generate reads it after a wait, when a value caught at the press would be
  // stale.
  const isShown = useRef(false)
  useEffect(() => {
    // Set here and not just at creation, because the cleanup clears it and the effect can run
    // again on the same component, as under React's Strict Mode.
    isShown.current = true
    void dailyReports.load()
    void shops.ensureLoaded()
    return () => {
      isShown.current = false
    }
  }, [dailyReports, shops])
  // Writes both places: the module variable for the next visit, the state for this render. Without
  // the second the tab would not move.
  const show = (next: Tab) => {
    lastTab = next
    setTab(next)
  }
  const generate = async () => {
    const date = await askReportDate(app)
    if (!date) return
    // The selection may still be empty if the page's own load has not finished or failed. It is
    // read again after this second try, and only then is the user told to choose a shop.
    if (!shops.selectedShop) await shops.loadShops()
    const shopId = shops.selectedShop?.id
    if (!shopId) return SnackbarHelper.showError(older.chooseShop, 4000)
    snack(t.generating, { look: 'older', ms: 2000, icon: <Ring size={16} /> })
    // A refusal comes back beside the report instead of being thrown, so a missing report is what
    // marks the failure.
    const { report, refusal } = await excise.autoGenerateReport(shopId, date)
    // After leaving the page the user gets neither a message nor a detail screen on top of
    // whatever is open now.
    if (!isShown.current) return
    if (!report) return SnackbarHelper.showError(failureText(app.get(Bhasha), refusal, t.notGenerated), 4000)
    SnackbarHelper.showSuccess(t.generated, 4000)
    // Nobody waits for it: the list is free for the next one.
    void open(dailyReportDetailScreen, { report })
  }
  // Before the first load there is no value, and an empty list stands in. The pending tab takes
  // the provider's own selection, so what counts as pending is decided there.
  const shown = tab === 'all' ? (dailyReports.value ?? []) : excise.pendingUploadReports
  const tabs = [
    { value: 'all', label: t.allReports, testId: 'reports-all' },
    { value: 'pending', label: t.pendingUpload, testId: 'reports-pending' },
  ] as const
  return (
    <ExcisePage
      pad="16px"
      title={t.dailyReports}
      onBack={close}
      menu={menu}
      below={<Tabs items={tabs} value={tab} onPick={show} />}
      onRefresh={dailyReports.load}
    >
      <ExciseView of={dailyReports} failed={t.reportsNotLoaded}>
        {() =>
          shown.length === 0 ? (
            <StateView icon={<DocumentIcon width={64} />} title={t.noReports} text={t.noReportsHint} />
          ) : (
            <div className={`${styles.cards} ${styles.overFab}`} data-testid="reports">
              {shown.map((report) => (
                <DailyReportCard
                  key={report.id}
                  report={report}
                  shopName={shops.shops.length > 1 ? shops.dukaanein.get(report.shopId) : undefined}
                  onTap={() => open(dailyReportDetailScreen, { report })}
                />
              ))}
            </div>
          )
        }
      </ExciseView>
      <ModernFAB
        label={t.autoGenerate}
        icon={<SparkleIcon />}
        color={TONES.blue}
        testId="report-generate"
        onTap={generate}
      />
    </ExcisePage>
  )
})
