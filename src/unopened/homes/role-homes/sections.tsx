/*
 * Draws the blocks of a role's home: what waits for approval, yesterday's shops side by side, who
 * has sent in a sale, and alerts. Three of them take the same `RoleHomeState` and only read its
 * summary, so whoever owns the state has to load it. The approvals stand apart: the sales count is
 * handed in, while the cash count comes from the list of the selected shop. Throughout, a figure
 * that isn't known stays undefined or becomes a dash, so that it can't be taken for zero.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { LongReceiptIcon, WalletIcon } from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { HomeApprovalCard } from '#unopened/kit/home/HomeApprovalCard.tsx'
import { HomeShopComparisonTable } from '#unopened/kit/home/HomeShopComparisonTable.tsx'
import { HomeTeamStatusRow } from '#unopened/kit/home/HomeTeamStatusRow.tsx'
import { HomeExceptionAlert } from '#unopened/kit/home/HomeTiles.tsx'
import { homeAlerts } from './homeAlerts.ts'
import { homePlaces } from './places.ts'
import type { RoleHomeState } from './RoleHomeState.ts'
import styles from './roleHomes.module.css'

interface OfState {
  state: RoleHomeState
}

/** What waits for whoever runs the shop. */
export const PendingApprovals = observer(function PendingApprovals({ sales }: { sales: number | undefined }) {
  const app = useApp()
  // Without a selected shop there is no list to ask for, so the cash card is drawn without a
  // count. With one, the shop's id is also the key: another shop mounts `PendingCash` anew and
  // nothing of the former carries over.
  const shopId = app.get(ShopSelectionProvider).selectedShop?.id
  return (
    <SideBySide min={140}>
      <HomeApprovalCard
        title="Daily Sales"
        count={sales}
        icon={<LongReceiptIcon />}
        testId="home-pending-sales"
        onTap={() => homePlaces.yesterdaysSale(app)}
      />
      {shopId ? <PendingCash key={shopId} shopId={shopId} /> : <CashCard count={undefined} />}
    </SideBySide>
  )
})

/** An old list may be empty where something waits by now. */
const PendingCash = observer(function PendingCash({ shopId }: { shopId: string }) {
  // Until there is a fresh list the count is undefined, which is not the same as the 0 of a fresh
  // but empty one.
  return <CashCard count={useCashList((lists) => lists.collections(shopId)).fresh?.length} />
})

/**
 * Apart from `PendingCash`, so that the card can also be drawn where no shop allows the list's
 * hook to run.
 */
function CashCard({ count }: { count: number | undefined }) {
  const app = useApp()
  return (
    <HomeApprovalCard
      title="Cash"
      count={count}
      icon={<WalletIcon />}
      testId="home-pending-cash"
      onTap={() => homePlaces.cash(app)}
    />
  )
}

export const ComparedShops = observer(function ComparedShops({ state }: OfState) {
  const { summary, isLoading } = state
  // Rows win over the loading flag, so a reload doesn't blank a table that is already there. A
  // summary without shops gets its own sentence; no summary at all gets the dash.
  return (
    <section data-testid="home-yesterday">
      <HomeSectionHeader title="Yesterday's Summary" />
      {summary?.shopSummaries.length ? (
        <HomeShopComparisonTable
          rows={summary.shopSummaries.map(({ shopName, totalSales, totalAmount, pendingSales }) => {
            return { shopName, salesCount: totalSales, totalAmount, pendingCount: pendingSales }
          })}
        />
      ) : isLoading ? (
        <Waiting />
      ) : (
        <ListNote text={summary ? 'No shop data available' : '—'} />
      )}
    </section>
  )
})

interface TeamProps extends OfState {
  title: string
  /** One shop can be picked out. */
  hasFilter?: boolean
}

/** Who has sent in yesterday's sale, and who hasn't. */
export const TeamStatus = observer(function TeamStatus({ state, title, hasFilter }: TeamProps) {
  // An index into `shops`, undefined for all of them. Both hooks have to stay above the early
  // returns below.
  const [chosen, choose] = useState<number>()
  const { summary, hasLoaded } = state
  const team = summary?.teamStatus
  const shops = team?.shops ?? []
  // A place in a list: in a shorter one it would be another shop, or none.
  if (team && chosen !== undefined && chosen >= shops.length) choose(undefined)
  // Before the first load has ended the section is left out entirely, heading included.
  if (!team && !hasLoaded) return null
  if (!team || shops.length === 0) {
    return (
      <section data-testid="home-team">
        <HomeSectionHeader title={title} />
        <ListNote text={summary ? 'No team data available' : '—'} />
      </section>
    )
  }
  // In the pass that has just dropped a choice, `chosen` still holds the old index;
  // `shops[chosen]` is then undefined, which already means all shops.
  const only = chosen === undefined ? undefined : shops[chosen]
  const [submitted, all] = only
    ? [only.submittedCount, only.salesmen.length]
    : [team.totalSubmitted, team.totalSalesmen]
  return (
    <section data-testid="home-team">
      <HomeSectionHeader title={`${title} (${submitted}/${all})`} />
      {hasFilter && shops.length > 1 && (
        <ChoiceChips
          scroll
          label={title}
          items={['All Shops', ...shops.map(({ shopName }) => shopName)].map((label, at) => {
            // The chips are one ahead of the shops: chip 0, "All Shops", has the value -1, and
            // chip 1 has 0, the first shop. `onPick` turns the negative value back into undefined.
            return { value: at - 1, label, testId: `home-team-${at}` }
          })}
          value={chosen ?? -1}
          onPick={(at) => choose(at < 0 ? undefined : at)}
        />
      )}
      {(only ? [only] : shops).map(({ shopName, salesmen }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two shops may have one name
        <div key={at}>
          {!only && <h3 className={styles.shop}>{shopName}</h3>}
          {salesmen.map(({ salesmanName, status, totalAmount }, place) => {
            // Any other status counts as not sent in, and its amount is withheld even if the
            // summary has one.
            const isIn = status === 'submitted'
            const amount = isIn ? totalAmount : undefined
            // biome-ignore lint/suspicious/noArrayIndexKey: two people may have one name
            return <HomeTeamStatusRow key={place} name={salesmanName} submitted={isIn} amount={amount} />
          })}
        </div>
      ))}
    </section>
  )
})

export const Alerts = observer(function Alerts({ state, plural }: OfState & { plural: 'salesman' | 'salesmans' }) {
  const alerts = state.summary ? homeAlerts(state.summary, plural) : []
  if (alerts.length === 0) return null
  return (
    <section data-testid="home-alerts">
      <HomeSectionHeader title="Alerts" />
      {alerts.map((message) => (
        <HomeExceptionAlert key={message} message={message} />
      ))}
    </section>
  )
})
