/*
 * Holds the five excise pages behind one navigation bar and shows one at a time. The index `at` is
 * the only state: the bar sets it directly, and the menu, which each page opens through its `menu`
 * prop, answers with the same kind of number. Settings and the about box open over the page and
 * leave the index alone.
 */
import { useState } from 'react'
import { NavBar } from '#classic/kit/layout/NavBar.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { AnalyticsIcon, CheckedShieldIcon, DashboardIcon, DocumentIcon, QrIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import SecurityCodeScanner from './codes/SecurityCodeScannerScreen.tsx'
import ComplianceDashboard from './dashboard/ComplianceDashboardScreen.tsx'
import ExciseAnalytics from './dashboard/ExciseAnalyticsScreen.tsx'
import { showAbout, showExciseMenu } from './ExciseMenu.tsx'
import styles from './excise.module.css'
import LicenseList from './licences/LicenseListScreen.tsx'
import DailyReportList from './reports/DailyReportListScreen.tsx'
import { exciseSettingsScreen } from './screens.ts'
import { excisePageTexts } from './texts/index.ts'

/**
 * The order is shared with `ITEMS` below and with the page numbers in `ExciseMenu.tsx`; moving a
 * page means changing all three.
 */
const PAGES = [ComplianceDashboard, LicenseList, DailyReportList, SecurityCodeScanner, ExciseAnalytics]

const ITEMS = [
  ['dashboard', <DashboardIcon key="" />],
  ['licenses', <CheckedShieldIcon key="" />],
  ['reports', <DocumentIcon key="" />],
  ['scanner', <QrIcon key="" />],
  ['analytics', <AnalyticsIcon key="" />],
] as const

/** Each page loads what it shows, the first one all that the menu tells. */
export default function ExciseHome({ close }: ScreenProps<object>) {
  const t = useTexts(excisePageTexts)
  const [at, show] = useState(0)
  const Shown = PAGES[at]!
  const app = useApp()
  const items = ITEMS.map(([name, icon], value) => ({ value, label: t[name], icon, testId: `excise-nav-${value}` }))
  // 0 is the dashboard and a real choice, so the last test is against undefined and not for truth.
  // A menu closed without a choice changes nothing.
  const menu = async () => {
    const chosen = await showExciseMenu(app)
    if (chosen === 'settings') await open(exciseSettingsScreen)
    else if (chosen === 'about') await showAbout(app)
    else if (chosen !== undefined) show(chosen)
  }
  // The key gives each page a new container, so nothing of the former one, such as its scroll
  // position, is carried over.
  return (
    <Page ownScroll bottom={<NavBar items={items} value={at} label={t.excise} onPick={show} />}>
      <div key={at} className={styles.shown}>
        <Shown close={close} menu={menu} />
      </div>
    </Page>
  )
}
