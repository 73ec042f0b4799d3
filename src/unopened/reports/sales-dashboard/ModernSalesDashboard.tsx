/*
 * Shows a dashboard made of a greeting, four quick actions, a chart and a list of top products,
 * all drawn from constants in this module. Only the greeting depends on the clock, and only the
 * chart has a choice to make, the period, which it keeps to itself. Both cards share a heading
 * that tags their numbers as samples. Two buttons for a new sale, one among the quick actions and
 * one at the bottom, run the same handler, which opens the counter screen.
 */
import { useState } from 'react'
import { QuickActionButton } from '#classic/kit/controls/QuickActionButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { TrendChart } from '#classic/kit/layout/TrendChart.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  AddIcon,
  AddToCartIcon,
  BackIcon,
  DocumentIcon,
  NotificationsIcon,
  QrIcon,
  SettingsIcon,
  UndoIcon,
} from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './dashboard.module.css'
import { modernPOSScreen } from './screens.ts'

/**
 * Values and labels are matched by position, so the two lists of a period must stay equally long:
 * six for Today, seven for Week, four for Month. In Today, for example, 35,000 at index 2 stands
 * over 12PM. A value without a label would be drawn with an empty one.
 */
const PERIODS = {
  Today: { values: [15_000, 25_000, 35_000, 28_000, 42_000, 38_000], labels: '6AM 9AM 12PM 3PM 6PM 9PM'.split(' ') },
  Week: {
    values: [32_000, 28_000, 35_000, 40_000, 45_000, 38_000, 42_000],
    labels: 'Mon Tue Wed Thu Fri Sat Sun'.split(' '),
  },
  Month: { values: [180_000, 220_000, 195_000, 240_000], labels: ['Week 1', 'Week 2', 'Week 3', 'Week 4'] },
}
/**
 * Follows the keys of PERIODS, so looking up a chosen period there cannot miss. TOGGLE lists the
 * names again by hand: a period added above appears in the control once it is added there too.
 */
type Period = keyof typeof PERIODS
const TOGGLE = (['Today', 'Week', 'Month'] as const).map((value) => ({
  value,
  label: value,
  testId: `dashboard-${value}`,
}))

/**
 * The order matters, since the rank shown is the position in this list plus one: the first entry
 * is number 1. It is sorted by hand, from 135,000 down to 22,400, and nothing sorts it again.
 * Names serve as React keys and must not repeat.
 */
const TOP_PRODUCTS = [
  { name: 'Johnnie Walker Black', units: 45, revenue: 135_000 },
  { name: 'Royal Challenge', units: 38, revenue: 45_600 },
  { name: 'Budweiser', units: 32, revenue: 32_000 },
  { name: 'Kingfisher', units: 28, revenue: 22_400 },
]

/**
 * Takes an hour from 0 to 23. The bounds belong to the later part: 11 is Morning, 12 is Afternoon,
 * 16 is still Afternoon and 17 is Evening. There is no word for night, so 2 gives Morning and 23
 * gives Evening.
 */
const partOfDay = (hour: number) => (hour < 12 ? 'Morning' : hour < 17 ? 'Afternoon' : 'Evening')

/** A greeting, quick actions, and how sales might look: nothing provides this page with figures. */
export default function ModernSalesDashboard({ close }: ScreenProps<object, void>) {
  const { haptics } = useApp().platform
  // Gives the haptic before opening, so the tap is felt without waiting for the screen's module to
  // load, and hands back whatever `open` returns to the button that called it.
  const sell = () => {
    haptics.medium()
    return open(modernPOSScreen)
  }
  // For the actions that lead to no screen: the tap is felt and nothing else changes.
  const onlyFelt = () => haptics.medium()
  return (
    <Page
      testId="sales-dashboard"
      onRefresh={async () => haptics.medium()}
      bottom={
        <div className={styles.sell}>
          <Tap testId="dashboard-sell" onTap={sell}>
            <AddIcon width={24} />
            New Sale
          </Tap>
        </div>
      }
    >
      <Greeting onBack={close} />
      <div className={styles.body}>
        <div className={styles.actions}>
          <QuickActionButton label="New Sale" icon={<AddToCartIcon />} color="var(--accent)" onTap={sell} />
          <QuickActionButton label="Scan" icon={<QrIcon />} color="var(--orange-deep)" onTap={onlyFelt} />
          <QuickActionButton label="Invoice" icon={<DocumentIcon />} color="var(--blue)" onTap={onlyFelt} />
          <QuickActionButton label="Return" icon={<UndoIcon />} color="var(--warn)" onTap={onlyFelt} />
        </div>
        <Overview />
        <Card pad={16}>
          <CardHead title="Top Products" />
          {TOP_PRODUCTS.map(({ name, units, revenue }, at) => (
            <Row
              key={name}
              line
              lead={<span className={styles.rank}>{at + 1}</span>}
              title={name}
              sub={`${units} units sold`}
              side={<Amount text={formatRupees(revenue)} />}
            />
          ))}
        </Card>
      </div>
    </Page>
  )
}

/** Folds to one line while the page scrolls. */
function Greeting({ onBack }: { onBack: () => void }) {
  // One moment serves both the greeting and the date. The greeting takes the device's local hour,
  // while the date goes through `businessToday`, so the day shown follows the business day and not
  // simply the calendar.
  const now = useNow()
  return (
    <header className={styles.head}>
      <div className={styles.bar}>
        <IconButton label="Back" icon={<BackIcon width={26} />} testId="dashboard-back" onTap={onBack} />
        <h1>Sales Dashboard</h1>
        <span className={styles.bell}>
          <IconButton label="Notifications" haptic="light" icon={<NotificationsIcon width={24} />} onTap={() => {}} />
        </span>
        <IconButton label="Settings" haptic="light" icon={<SettingsIcon width={24} />} onTap={() => {}} />
      </div>
      <p className={styles.greeting}>
        <b>Good {partOfDay(now.getHours())}!</b>
        {formatDate(businessToday(now), 'dd MMM yyyy')}
      </p>
    </header>
  )
}

/** The greeting is for a real owner: he must not take these for his own figures. */
const CardHead = ({ title }: { title: string }) => (
  <p className={styles.cardHead}>
    <b>{title}</b>
    <Tag tone="warn" ink="var(--bv-warn-ink)" label="Sample figures" />
  </p>
)

/**
 * Keeps the period in its own state, so a new choice renders this card again and leaves the
 * greeting and the product list alone. The chart's labels are cut to whole thousands, not rounded:
 * 15,000 reads "15k" and 22,900 would read "22k".
 */
function Overview() {
  const { haptics } = useApp().platform
  const [period, setPeriod] = useState<Period>('Today')
  // Read together from one entry, so the chart never gets the values of one period with the labels
  // of another.
  const { values, labels } = PERIODS[period]
  const pick = (chosen: Period) => {
    haptics.light()
    setPeriod(chosen)
  }
  return (
    <Card pad={16}>
      <CardHead title="Sales Overview" />
      <div className={styles.periods}>
        <Segment label="Period" items={TOGGLE} value={period} onPick={pick} />
      </div>
      <TrendChart
        dots
        label={`Sales Overview, ${period}`}
        values={values}
        labelAt={(at) => labels[at] ?? ''}
        valueLabel={(value) => `${Math.trunc(value / 1000)}k`}
        step={10_000}
        top={50_000}
        tone="var(--navy)"
        testId="dashboard-chart"
      />
    </Card>
  )
}
