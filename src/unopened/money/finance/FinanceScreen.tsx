/*
 * Shows the month's expense summary and, below it, tiles that lead to the other money screens. One
 * load feeds the header, the two figures and the month card, so they agree with each other. The
 * tiles come from two fixed lists and do not wait for that load. A failed load leaves the tiles
 * usable and gives its reason in the month card.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { Load } from '#core/async/Load.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import type { ExpenseSummary } from '#data/money/expenses/ExpenseSummary.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { AppsIcon, InfoIcon, TrendDownIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './finance.module.css'
import { type FinanceTile, MANAGEMENT, PREMIUM } from './tiles.tsx'

/**
 * Limits the rows in the month card alone; the totals and the count of categories are not cut by
 * it.
 */
const LISTED = 5

export default observer(function Finance({ close }: ScreenProps<object>) {
  const app = useApp()
  // The method is taken off its provider and called by itself, so it has to work without being
  // called on the object. The effect runs again if another function takes its place.
  const { ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Not from the phone's own copies: the server alone knows which month it is of.
  const summary = useLoad((app) => new Load(app, () => app.get(ExpenseService).getExpenseSummary()), [])
  // Both can be set at once: after a failed refresh the earlier value may still be there. That is
  // why the texts below look at value first and at hasFailed only when there is none.
  const { value, hasFailed } = summary
  // "…" means still waiting, "—" means the load has failed.
  const unknown = hasFailed ? '—' : '…'
  const total = value ? formatRupees(value.totalExpenses) : unknown
  // Counts the full list. With 8 categories this says 8, while the month card lists 5 of them.
  const categories = value ? String(value.byCategory.length) : unknown
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label="Expenses" value={total} testId="finance-total" />
      <Stat as="inline" label="Categories" value={categories} testId="finance-count" />
    </span>
  )
  return (
    <Page pad="16px" title="Finance" onBack={close} onRefresh={summary.load}>
      <div className={styles.page}>
        <Heading text="Financial Overview" />
        <CollapsibleSummary id="finance" header={header}>
          <SideBySide>
            <Figure icon={<TrendDownIcon />} label="Total Expenses" value={total} />
            <Figure icon={<AppsIcon />} label="Categories Used" value={categories} />
          </SideBySide>
        </CollapsibleSummary>
        <Tiles title="Finance Management" all={MANAGEMENT} />
        <Tiles title="Premium Features" all={PREMIUM} />
        <MonthCard summary={value} why={hasFailed ? failureText(app.get(Bhasha), summary.failure) : undefined} />
      </div>
    </Page>
  )
})

const Heading = ({ text }: { text: string }) => <h2 className={styles.heading}>{text}</h2>

const Figure = ({ icon, label, value }: { icon: ReactNode; label: string; value: string }) => (
  <div className={styles.figure}>
    {icon}
    <span>{label}</span>
    <b>{value}</b>
    <span>This Month</span>
  </div>
)

/**
 * The app is handed over at the tap, so the tile lists can be plain constants outside React.
 * Inside the map, title is that of the tile and hides the title of the section.
 */
function Tiles({ title, all }: { title: string; all: readonly FinanceTile[] }) {
  const app = useApp()
  return (
    <>
      <Heading text={title} />
      {all.map(({ id, title, sub, Icon, onTap }) => (
        <EntryTile key={id} Icon={Icon} title={title} sub={sub} testId={`finance-${id}`} onTap={() => onTap(app)} />
      ))}
    </>
  )
}

interface MonthProps {
  summary: ExpenseSummary | undefined
  /** Why the last load has failed. What was known before it stays. */
  why: string | undefined
}

/**
 * A failure comes before the categories: when there is a reason, it takes their place, even if an
 * older summary is known. The total at the foot still shows that older figure, or "—" if there is
 * none.
 */
function MonthCard({ summary, why }: MonthProps) {
  const total = summary && formatRupees(summary.totalExpenses)
  // Takes the first entries in the order they arrive; nothing is sorted here. It is empty both
  // before the summary is there and when the month has no categories, and a single total line then
  // fills the space.
  const listed = summary?.byCategory.slice(0, LISTED) ?? []
  return (
    <Card pad={16} testId="finance-month">
      <p className={styles.cardHead}>
        <InfoIcon width={22} color="var(--accent)" />
        This Month Summary
      </p>
      {why ? (
        <p className={styles.failed} role="alert">
          Saar nahi mila: {why}
        </p>
      ) : listed.length > 0 ? (
        listed.map(({ categoryName, amount }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name
          <KeyValue key={at} label={categoryName} value={formatRupees(amount)} />
        ))
      ) : (
        <KeyValue label="Total Expenses" value={total ?? '…'} />
      )}
      <KeyValue line strong label="Total Expenses" value={total ?? '—'} tone="var(--accent)" />
    </Card>
  )
}
