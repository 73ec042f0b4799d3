/*
 * Shows a sheet of four ways into the sales screens, drawn from one constant list. A tap on a tile
 * closes the sheet and then opens the page that its entry names. The sheet keeps no state and
 * hands back no result.
 */
import { salesHistoryScreen } from '#classic/features/reports/sales-history/screens.ts'
import styles from '#classic/features/reports/sales-report/salesReport.module.css'
import { dailySalesScreen } from '#classic/features/reports/sales-report/screens.ts'
import { salesEntrySetupScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { smartSaleScreen } from '#classic/features/sales/smart-sale/screens.ts'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { ChartIcon, HistoryIcon, NotePenIcon, SaleIcon, ScanIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'

/**
 * In each entry `open` is a property, while the call inside it is the imported function. The other
 * fields are passed to EntryTile as props, so a field added here reaches the tile as well. Titles
 * are the React keys and must differ.
 */
const OPTIONS = [
  {
    title: 'Daily Entry',
    sub: "Record today's sales transactions",
    Icon: NotePenIcon,
    testId: 'sales-entry',
    open: () => open(salesEntrySetupScreen),
  },
  {
    title: 'History',
    sub: 'View past sales & details',
    Icon: HistoryIcon,
    testId: 'sales-history',
    open: () => open(salesHistoryScreen),
  },
  {
    title: 'Reports',
    sub: 'Sales analytics & insights',
    Icon: ChartIcon,
    testId: 'sales-reports',
    open: () => open(dailySalesScreen),
  },
  {
    title: 'Smart Sale',
    sub: 'Quick entry with OCR scanning',
    Icon: ScanIcon,
    testId: 'sales-smart',
    open: () => open(smartSaleScreen),
  },
] as const

export default function SalesOptionsSheet({ close }: ScreenProps<object>) {
  // Closes first, so the sheet is already told to go when the new page is opened.
  const go = (openPage: () => unknown) => {
    close()
    openPage()
  }
  const title = (
    <>
      <IconBox icon={<SaleIcon />} tone="var(--on-accent)" fill="var(--accent)" />
      Sales
    </>
  )
  return (
    <div className={styles.options}>
      <SheetHead title={title}>
        <span className={shared.soft13}>Manage daily sales & reports</span>
      </SheetHead>
      {OPTIONS.map(({ open: openPage, ...option }) => (
        <EntryTile key={option.title} {...option} onTap={() => go(openPage)} />
      ))}
    </div>
  )
}
