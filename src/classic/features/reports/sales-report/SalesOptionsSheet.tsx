/*
 * Draws a sheet with a heading and one tappable card for each entry of a constant list. An entry
 * carries its words, its icon, its test id and a function that opens its screen. A tap goes
 * through one helper, which closes the sheet and then calls that function. The component holds no
 * state, so another destination takes only another entry in the list.
 */
import type { ReactNode } from 'react'
import { salesHistoryScreen } from '#classic/features/reports/sales-history/screens.ts'
import { salesEntrySetupScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { smartSaleScreen } from '#classic/features/sales/smart-sale/screens.ts'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { ChartIcon, HistoryIcon, NotePenIcon, SaleIcon, ScanIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import styles from './salesReport.module.css'
import { dailySalesScreen } from './screens.ts'

interface Option {
  readonly title: string
  readonly text: string
  readonly icon: ReactNode
  readonly testId: string
  /**
   * What it returns is ignored: the tap handler calls it and waits for nothing.
   */
  readonly open: () => unknown
}

/**
 * The cards appear in this order, and each title is also the React key of its card, so two entries
 * must not share one.
 */
const OPTIONS: readonly Option[] = [
  {
    title: 'Daily Entry',
    text: "Record today's sales transactions",
    icon: <NotePenIcon aria-hidden="true" />,
    testId: 'sales-entry',
    open: () => open(salesEntrySetupScreen),
  },
  {
    title: 'History',
    text: 'View past sales & details',
    icon: <HistoryIcon aria-hidden="true" />,
    testId: 'sales-history',
    open: () => open(salesHistoryScreen),
  },
  {
    title: 'Reports',
    text: 'Sales analytics & insights',
    icon: <ChartIcon aria-hidden="true" />,
    testId: 'sales-reports',
    open: () => open(dailySalesScreen),
  },
  {
    title: 'Smart Sale',
    text: 'Quick entry with OCR scanning',
    icon: <ScanIcon aria-hidden="true" />,
    testId: 'sales-smart',
    open: () => open(smartSaleScreen),
  },
]

/**
 * Its input type is a bare object: the sheet uses nothing but the function that closes it.
 */
export default function SalesOptionsSheet({ close }: ScreenProps<object>) {
  // The sheet is closed before the next screen is opened; the other way round, that screen would
  // be opened while the sheet was still up.
  const go = (openPage: () => unknown) => {
    close()
    openPage()
  }
  const title = (
    <>
      <IconBox icon={<SaleIcon aria-hidden="true" />} tone="var(--on-accent)" fill="var(--accent)" />
      Sales
    </>
  )
  return (
    <div className={styles.options}>
      <SheetHead title={title}>
        <span className={styles.soft}>Manage daily sales & reports</span>
      </SheetHead>
      {OPTIONS.map(({ title, text, icon, testId, open: openPage }) => (
        <Card key={title} pad={12} radius={12} testId={testId} onTap={() => go(openPage)}>
          <Row
            inCard
            chevron
            lead={<IconBox icon={icon} tone="var(--accent)" fill="var(--accent-wash)" />}
            title={title}
            sub={text}
          />
        </Card>
      ))}
    </div>
  )
}
