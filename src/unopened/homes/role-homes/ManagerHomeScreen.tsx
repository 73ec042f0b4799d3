/*
 * Builds the manager's home, whose approvals, comparison, team and alerts all read one
 * RoleHomeState, while RoleHomeFrame follows and refreshes it. The tiles at the end lead to other
 * pages. The last of them gets `showMore`, which offers further places in a sheet and then opens
 * the one that was picked.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { ChartIcon, StockIcon, SwapIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { HomeApprovalCard } from '#unopened/kit/home/HomeApprovalCard.tsx'
import { homePlaces } from './places.ts'
import { RoleHomeFrame } from './RoleHomeFrame.tsx'
import { RoleHomeState } from './RoleHomeState.ts'
import styles from './roleHomes.module.css'
import { managerTiles, RoleTiles } from './roleTiles.tsx'
import { Alerts, ComparedShops, PendingApprovals, TeamStatus } from './sections.tsx'

/** What waits for the manager, how his shop did, and who hasn't reported. */
export default observer(function ManagerHome() {
  const app = useApp()
  // Without wishes, a refresh loads just the dashboard of the selected shop, neither sheets nor
  // the team.
  const [state] = useState(() => new RoleHomeState(app))
  return (
    <RoleHomeFrame state={state} isOfShop testId="manager-home">
      <div className={`${shared.stack8} ${styles.gap}`}>
        <PendingApprovals sales={state.summary?.pendingSales} />
        {/* Nobody has asked how many of these wait: "All clear" would be a guess. */}
        <SideBySide min={140}>
          <HomeApprovalCard
            title="Stock Updates"
            count={undefined}
            icon={<StockIcon />}
            testId="home-stock-updates"
            onTap={homePlaces.stockUpdates}
          />
          <HomeApprovalCard
            title="Stock Transfers"
            count={undefined}
            icon={<SwapIcon />}
            testId="home-transfers"
            onTap={homePlaces.transfers}
          />
        </SideBySide>
      </div>
      <ComparedShops state={state} />
      <TeamStatus state={state} title="Team Status" />
      <Alerts state={state} plural="salesman" />
      <div className={styles.gap}>
        <RoleTiles tiles={managerTiles(showMore)} />
      </div>
    </RoleHomeFrame>
  )
})

/**
 * `as const` keeps each `place` a literal type. The sheet's result type is derived from it, and a
 * place that isn't a key of `homePlaces` won't compile.
 */
const MORE = [
  { place: 'reports', label: 'Reports', icon: <ChartIcon /> },
  { place: 'inventory', label: 'Inventory', icon: <StockIcon /> },
] as const

/**
 * The sheet is closed with the key of the tapped row, and only then is the page opened, so it
 * doesn't come up over the sheet. The promise lasts until that page's own promise resolves.
 */
async function showMore(app: App) {
  const place = await showSheet<(typeof MORE)[number]['place']>(
    (close) =>
      MORE.map(({ place, label, icon }) => (
        <Row key={place} lead={icon} title={label} chevron testId={`more-${place}`} onTap={() => close(place)} />
      )),
    { label: 'More' },
  )
  // Without a choice nothing opens. Both places are declared without a parameter, and `satisfies`
  // preserves that, so passing `app` needs the cast; at run time they ignore it.
  if (place) await (homePlaces[place] as (app: App) => Promise<unknown>)(app)
}
