import { useState } from 'react'
import { NavBar } from '#classic/kit/layout/NavBar.tsx'
import { AnalyticsIcon, CheckedShieldIcon, DashboardIcon, DocumentIcon, QrIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import SecurityCodeScanner from './codes/SecurityCodeScannerScreen.tsx'
import ComplianceDashboard from './dashboard/ComplianceDashboardScreen.tsx'
import ExciseAnalytics from './dashboard/ExciseAnalyticsScreen.tsx'
import { showAbout, showExciseMenu } from './ExciseMenu.tsx'
import styles from './excise.module.css'
import LicenseList from './licences/LicenseListScreen.tsx'
import DailyReportList from './reports/DailyReportListScreen.tsx'
import { exciseSettingsScreen } from './screens.ts'

const PAGES = [ComplianceDashboard, LicenseList, DailyReportList, SecurityCodeScanner, ExciseAnalytics]

const ITEMS = [
  { label: 'Dashboard', icon: <DashboardIcon /> },
  { label: 'Licenses', icon: <CheckedShieldIcon /> },
  { label: 'Reports', icon: <DocumentIcon /> },
  { label: 'Scanner', icon: <QrIcon /> },
  { label: 'Analytics', icon: <AnalyticsIcon /> },
].map((item, value) => ({ ...item, value, testId: `excise-nav-${value}` }))

/** Each page loads what it shows, the first one all that the menu tells. */
export default function ExciseHome({ close }: ScreenProps<object>) {
  const [at, show] = useState(0)
  const Shown = PAGES[at]!
  const menu = async () => {
    const chosen = await showExciseMenu()
    if (chosen === 'settings') await open(exciseSettingsScreen)
    else if (chosen === 'about') await showAbout()
    else if (chosen !== undefined) show(chosen)
  }
  return (
    <Page look="older" ownScroll bottom={<NavBar items={ITEMS} value={at} label="Excise" onPick={show} />}>
      <div key={at} className={styles.shown}>
        <Shown close={close} menu={menu} />
      </div>
    </Page>
  )
}
