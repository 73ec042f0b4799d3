/*
 * Lays out the home that compares all shops. One `RoleHomeState` is made here and handed to the
 * frame and to the sections that show loaded figures, so they all draw on the same data. `Health`
 * stands apart: it takes its counts of users and shops from two providers of the app. As
 * observers, both components draw again when what they have read changes.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { CheckedSealIcon, PeopleIcon, ShopIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { InfoTile } from '#unopened/kit/home/HomeTiles.tsx'
import { RoleHomeFrame } from './RoleHomeFrame.tsx'
import { RoleHomeState } from './RoleHomeState.ts'
import styles from './roleHomes.module.css'
import { adminTiles, RoleTiles } from './roleTiles.tsx'
import { Alerts, ComparedShops, PendingApprovals, TeamStatus } from './sections.tsx'

/** All shops of the firm beside each other. */
export default observer(function AdminHome() {
  const app = useApp()
  // Made inside the function given to `useState`, so once for as long as the screen is mounted.
  // Made directly, a new state would be built at every drawing and thrown away.
  const [state] = useState(() => new RoleHomeState(app, { allShops: true, sheets: true, team: true }))
  // undefined until there are fresh sheets. The summary's own count goes first, and its 0 is kept
  // by `??`; a 0 counted here becomes undefined through `||`. Without a summary, three pending
  // sheets give 3 and none give undefined.
  const waiting = state.sheets?.fresh?.filter(({ statusText }) => statusText === 'pending').length
  return (
    <RoleHomeFrame state={state} testId="admin-home">
      <div className={`${shared.stack8} ${styles.gap}`}>
        <RoleTiles tiles={adminTiles} />
        {/* One shop's sheets say that something waits; they can't say that nothing does. */}
        <PendingApprovals sales={state.summary?.pendingSales ?? (waiting || undefined)} />
      </div>
      <ComparedShops state={state} />
      <TeamStatus state={state} title="Team Status" hasFilter />
      <Alerts state={state} plural="salesmans" />
      <HomeSectionHeader title="Business Health" />
      <Health />
    </RoleHomeFrame>
  )
})

/**
 * An observer of its own, so a change in the team or the shops needn't draw the whole home again.
 */
const Health = observer(function Health() {
  const app = useApp()
  const team = app.get(UserManagementProvider).list.value?.users
  const { shops } = app.get(ShopSelectionProvider)
  // Three active users of five give "3/5". An empty list is still a list and gives "0/0"; only
  // while none has been loaded does the tile show "—".
  const active = team && `${team.filter(({ isActive }) => isActive).length}/${team.length}`
  return (
    <SideBySide keepsWords min={95}>
      <InfoTile label="Active Users" value={active ?? '—'} color="var(--blue-live)" icon={<PeopleIcon />} />
      <InfoTile label="Shops" value={String(shops.length)} color="var(--green-live)" icon={<ShopIcon />} />
      <InfoTile label="Subscription" value="Active" color="var(--accent)" icon={<CheckedSealIcon />} />
    </SideBySide>
  )
})
