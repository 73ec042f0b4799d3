/*
 * Draws a page of three tabs, with placeholder zeros and a fixed sample chart in place of figures
 * from a store. The chosen tab decides which one body is rendered, and the notice stands in the
 * page's top part, so it stays in view on all three. Two choices are kept as state in the page
 * component, while the small components below it only lay out the props they get. The one way on
 * from here is the tile in the Inventory tab, which opens the Purcha Report screen.
 */
import { type ReactNode, useState } from 'react'
import { purchaReportScreen } from '#classic/features/reports/reports/screens.ts'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { TrendChart } from '#classic/kit/layout/TrendChart.tsx'
import { inkOf } from '#classic/kit/theme/tones.ts'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import {
  InfoIcon,
  LongReceiptIcon,
  MoneyIcon,
  MoneyOffIcon,
  ReceiptIcon,
  StockIcon,
  TrendIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import styles from './reports.module.css'

/**
 * The `as const` keeps the three names as literal types, so the tab state and the comparisons in
 * the markup are checked by the compiler: a misspelt tab name fails to build. The test ids keep
 * the capital letter, as in `reports-Sales`; the tile in the Inventory tab uses the same prefix
 * with `reports-purcha`, so a new tab must not take that value.
 */
const TABS = (['Sales', 'Inventory', 'Finance'] as const).map((value) => ({
  value,
  label: value,
  testId: `reports-${value}`,
}))
const PERIODS = (['Day', 'Week', 'Month'] as const).map((value) => ({ value, label: value }))
/**
 * Seven points, one for each name in DAYS, matched by position: index 0 is 3 and stands over Mon,
 * index 6 is 5.5 and stands over Sun. The largest is 6, which stays below the chart's `top` of 7;
 * change both together. A point past the seventh would get an empty label through the `?? ''` at
 * the chart.
 */
const SAMPLE = [3, 4, 3.5, 5, 4, 6, 5.5]
const DAYS = 'Mon Tue Wed Thu Fri Sat Sun'.split(' ')
/**
 * CSS variables and not fixed colours, so the theme decides what they look like. The same strings
 * serve as an icon's colour, as the tone of a Line and as the fill of the progress bar.
 */
const [GREEN, BLUE, RED] = ['var(--green-live)', 'var(--blue)', 'var(--red-live)']

/** Nothing provides this page with figures, and it says so. */
export default function Reports({ close }: ScreenProps<object>) {
  // Its type is taken from TABS, so a tab added there is at once a legal value here, but it shows
  // an empty page until a matching branch is written below.
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('Sales')
  // Held by the page and not inside the Sales branch, which is unmounted when another tab is
  // picked. Choose Month, go to Finance and come back, and Month is still chosen.
  const [period, setPeriod] = useState<(typeof PERIODS)[number]['value']>('Week')
  return (
    <Page
      testId="reports"
      top={
        <>
          <CustomAppBar
            title="Reports & Analytics"
            onBack={close}
            below={<Tabs label="Reports & Analytics" items={TABS} value={tab} onPick={setTab} />}
          />
          <p className={styles.notice}>
            <InfoIcon width={18} />
            Sample screen — these are NOT your shop's figures. This page is not connected to reports yet. For real
            numbers use Purcha Report or Monthly Register.
          </p>
        </>
      }
    >
      <div className={styles.page}>
        {tab === 'Sales' && (
          <>
            <div>
              <p className={styles.period}>Period</p>
              <Segment label="Period" items={PERIODS} value={period} onPick={setPeriod} />
            </div>
            <SideBySide>
              <Figure icon={<TrendIcon />} tone={GREEN} label="Total Sales" value="₹0" />
              <Figure icon={<ReceiptIcon />} tone={BLUE} label="Transactions" value="0" />
            </SideBySide>
            <Section title="Sales Trend">
              <Card pad={16}>
                <TrendChart
                  label="Sales Trend"
                  values={SAMPLE}
                  labelAt={(at) => DAYS[at] ?? ''}
                  valueLabel={String}
                  step={1}
                  top={7}
                />
              </Card>
            </Section>
            <Section title="Top Selling Products">
              <Card pad={16}>
                <Row
                  inCard
                  lead={<StockIcon width={24} />}
                  title="Not connected yet"
                  sub="Top-selling list will show here once this screen is wired to reports."
                />
              </Card>
            </Section>
          </>
        )}
        {tab === 'Inventory' && (
          <>
            <Section title="Quick Actions">
              <EntryTile
                Icon={LongReceiptIcon}
                title="Purcha Report"
                sub="Daily stock report with opening, receipt, sale & closing"
                testId="reports-purcha"
                onTap={() => open(purchaReportScreen)}
              />
            </Section>
            <SideBySide>
              <Figure icon={<StockIcon />} tone="var(--accent)" label="Total Products" value="0" />
              <Figure icon={<WarningIcon />} tone={RED} label="Low Stock" value="0" />
            </SideBySide>
            <Section title="Stock Value">
              <Card pad={16}>
                <Line label="Total Stock Value" value="₹0" tone="var(--accent)" />
                <Line label="Potential Profit" value="₹0" tone={GREEN} />
              </Card>
            </Section>
          </>
        )}
        {tab === 'Finance' && (
          <>
            <SideBySide>
              <Figure icon={<MoneyIcon />} tone={GREEN} label="Revenue" value="₹0" />
              <Figure icon={<MoneyOffIcon />} tone={RED} label="Expenses" value="₹0" />
            </SideBySide>
            <Section title="Profit Margin">
              <Card pad={16}>
                <Line label="Net Profit" value="₹0" tone={GREEN} />
                <ProgressBar done={0} total={1} label="Profit Margin" color={GREEN} track="var(--container-highest)" />
                <p className={shared.soft13}>0% profit margin</p>
              </Card>
            </Section>
          </>
        )}
      </div>
    </Page>
  )
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h2>{title}</h2>
    {children}
  </section>
)

/**
 * Shared by Figure and by Line, which leaves out the icon. `value` is text that is already
 * formatted, currency sign included, because neither component formats numbers.
 */
interface FigureProps {
  icon: ReactNode
  tone: string
  label: string
  value: string
}

/**
 * The tone colours just the icon, which is hidden from screen readers since the label beside it
 * already says what the number is.
 */
const Figure = ({ icon, tone, label, value }: FigureProps) => (
  <Card pad={16}>
    <div className={styles.figure}>
      <span style={{ color: tone }} aria-hidden="true">
        {icon}
      </span>
      <span className={shared.soft13}>{label}</span>
      <b>{value}</b>
    </div>
  </Card>
)

/**
 * Here the tone colours the value itself, so it goes through `inkOf` first, while Figure puts the
 * tone on its icon unchanged.
 */
const Line = ({ label, value, tone }: Omit<FigureProps, 'icon'>) => (
  <p className={styles.line}>
    {label}
    <b style={{ color: inkOf(tone) }}>{value}</b>
  </p>
)
