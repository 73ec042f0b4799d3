import type { ExciseDailyReport } from '#data/stock/excise/ExciseDailyReport.ts'
import type { ExciseLicense } from '#data/stock/excise/ExciseLicense.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All that the state wants of a shop. */
export const exciseHomeScreen = defineScreen(() => import(`./ExciseHomeScreen.tsx`))

/** A screen that is also a page of the home gets its menu there. */
export interface PageOfHome {
  readonly menu?: () => unknown
}

export const licenseListScreen = defineScreen<PageOfHome>(() => import(`./licences/LicenseListScreen.tsx`))
export const licenseDetailScreen = defineScreen<{ license: ExciseLicense }>(
  () => import(`./licences/LicenseDetailScreen.tsx`),
)
export const dailyReportListScreen = defineScreen<PageOfHome>(() => import(`./reports/DailyReportListScreen.tsx`))
export const dailyReportDetailScreen = defineScreen<{ report: ExciseDailyReport }>(
  () => import(`./reports/DailyReportDetailScreen.tsx`),
)
export const securityCodeScannerScreen = defineScreen<PageOfHome>(() => import(`./codes/SecurityCodeScannerScreen.tsx`))
export const exciseSettingsScreen = defineScreen(() => import(`./settings/ExciseSettingsScreen.tsx`))
