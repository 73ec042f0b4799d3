import { open } from '#kit/stack/open.tsx'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { reportsScreen } from '#unopened/reports/reports/screens.ts'
import { monthlyRegisterScreen, purchaReportScreen } from './screens.ts'

/** The register of a shop, by day and by month, with the real figures of whoever is signed in. */
export default function ReportsGallery() {
  const doors = [
    ['Reports & Analytics', 'home', () => open(reportsScreen)],
    ['Purcha Report', 'day', () => open(purchaReportScreen)],
    ['Monthly Register', 'month', () => open(monthlyRegisterScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="reports-open" />
}
