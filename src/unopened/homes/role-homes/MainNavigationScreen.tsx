/*
 * Shows the main tabs above a bar and keeps their pages in Activity, so that a hidden page doesn't
 * lose its state. The role and the presence of chats decide the list of tabs, and the selection is
 * an index into that list, cut to its length on each render. A tap goes through `pick`, which
 * handles sales and chat specially, and then through `go`, which notes the tab being left for the
 * way back. Pages opened through a door get `goHome` as their way to close.
 */
import { observer } from 'mobx-react-lite'
import { Activity, memo, type ReactNode, useDeferredValue, useEffect, useRef, useState } from 'react'
import { inventoryScreen } from '#classic/features/stock/inventory/screens.ts'
import { NavBar } from '#classic/kit/layout/NavBar.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { unreadTotal } from '#data/chat/chat/ChatGroup.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { BellIcon, BubblesIcon, DashboardIcon, PersonIcon, SaleIcon, StockIcon, WalletIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import type { Door, ScreenProps } from '#kit/stack/Door.ts'
import { type Body, defineBody } from '#kit/stack/definePiece.tsx'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { open } from '#kit/stack/open.tsx'
import { useBackAround } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { ChatGroups } from '#unopened/chat/chat/screens.ts'
import { NotificationBadge, PendingApprovalBadge } from '#unopened/chat/notifications/screens.ts'
import { OfflineQueueIndicator } from '#unopened/chat/offline-queue/screens.ts'
import { Badged } from '#unopened/kit/layout/Badged.tsx'
import { ConnectivityIndicator } from '#unopened/kit/layout/ConnectivityIndicator.tsx'
import { handleShellBack, ShellTabHistory } from '#unopened/kit/stack/ShellTabHistory.ts'
import { cashManagementScreen } from '#unopened/money/cash/screens.ts'
import { profileScreen } from '#unopened/people/account/screens.ts'
import { settingsScreen } from '#unopened/people/settings/screens.ts'
import { salesOptionsSheet } from '#unopened/reports/sales-report/screens.ts'
import { homeOf, isFieldRole, type MainTab, mainTabs, type RoleHome } from './mainTabs.ts'
import styles from './roleHomes.module.css'
import { SalesmanHome } from './screens.ts'

/**
 * Built once at module level, so a role's home stays the same component from render to render; a
 * body defined while rendering would mount anew each time.
 */
const homes: Record<RoleHome, Body<object>> = {
  salesman: SalesmanHome,
  assistant_manager: defineBody(() => import(`./AssistantManagerHomeScreen.tsx`)),
  manager: defineBody(() => import(`./ManagerHomeScreen.tsx`)),
  admin: defineBody(() => import(`./AdminHomeScreen.tsx`)),
}

/** The tabs that show a screen of other work. */
const doors: Partial<Record<MainTab, Door<object, void>>> = {
  inventory: inventoryScreen,
  cash: cashManagementScreen,
  notifications: settingsScreen,
  profile: profileScreen,
}

/** Goes from tab to tab. Each keeps its state, and rests while another one is shown. */
export default observer(function MainNavigation({ close }: ScreenProps<object>) {
  const app = useApp()
  const { haptics, lifecycle } = app.platform
  const chats = app.get(ChatFirstStore)
  const role = app.get(AuthProvider).user?.role
  // An index into `tabs`, with 0 as the home. Chat stands last in both lists of tabs, so its
  // coming and going doesn't shift the others.
  const [current, select] = useState(0)
  const [history] = useState(() => new ShellTabHistory())
  useEffect(() => {
    // Refreshes on mounting and again whenever the app comes to the front. What `onChange` returns
    // is handed to React as the cleanup.
    void chats.refresh()
    return lifecycle.onChange((state) => void (state === 'front' && chats.refresh()))
  }, [chats, lifecycle])
  // The tab history has the first say; the whole screen closes only when it reports that it did
  // nothing.
  useBackAround(() => void (handleShellBack(current, history, select) || close()))

  const groups = chats.visible
  const tabs = mainTabs(role, groups.length > 0)
  // The chats may have gone while they were shown.
  const shown = Math.min(current, tabs.length - 1)
  // The bar answers at once, and the page comes in pieces that hold up no finger.
  const page = Math.min(useDeferredValue(shown), tabs.length - 1)
  const go = (to: number) => {
    // Tapping the current tab again adds no step to the way back.
    if (to !== current) history.push(current)
    select(to)
  }
  // `goHome` outlives the render that made it. Through this ref it reaches the newest `go`; the
  // first one would compare with, and push, a `current` that is long out of date.
  const leave = useRef(go)
  useEffect(() => {
    leave.current = go
  })
  // The outer arrow is the initializer, the inner one the value that is kept. As it never changes,
  // it doesn't defeat the memo of TabPage.
  const [goHome] = useState(() => () => leave.current(0))
  const pick = (to: number) => {
    haptics.light()
    // Sales only opens a sheet over the tab that is shown: neither the selection nor the history
    // changes.
    if (tabs[to] === 'sales') return void open(salesOptionsSheet)
    if (tabs[to] === 'chat') void chats.refresh()
    go(to)
  }
  const unread = unreadTotal(groups)
  // The Record type demands an entry for each MainTab, so a new tab doesn't compile without its
  // label and icon. The icons carry keys because they stand in array literals.
  const looks: Record<MainTab, readonly [label: string, icon: ReactNode]> = {
    home: [isFieldRole(role) ? 'Home' : 'Dashboard', <DashboardIcon key="home" />],
    inventory: ['Inventory', <StockIcon key="inventory" />],
    sales: ['Sales', <SaleIcon key="sales" />],
    cash: [
      'Cash',
      <PendingApprovalBadge key="cash">
        <WalletIcon />
      </PendingApprovalBadge>,
    ],
    notifications: [
      'Notifications',
      <NotificationBadge key="notifications">
        <BellIcon />
      </NotificationBadge>,
    ],
    profile: ['Profile', <PersonIcon key="profile" />],
    chat: [
      'Chat',
      <Badged key="chat" badge={<CountBadge n={unread} fill="var(--green-deep)" testId="chat-badge" />}>
        <BubblesIcon />
      </Badged>,
    ],
  }
  const items = tabs.map((tab, value) => {
    const [label, icon] = looks[tab]
    // `value` is the position in `tabs`, the same number that `pick`, `current` and the Activity
    // modes work with.
    return { value, label, icon, testId: `main-tab-${tab}` }
  })
  return (
    <Page
      ownScroll
      testId="main-navigation"
      bottom={<NavBar items={items} value={shown} label="Brevanto" onPick={pick} />}
    >
      <ConnectivityIndicator />
      <OfflineQueueIndicator />
      <div className={styles.pages}>
        {tabs.map((tab, at) => (
          <Activity key={tab} mode={at === page ? 'visible' : 'hidden'}>
            <div className={styles.page}>
              <TabPage tab={tab} home={homeOf(role)} goHome={goHome} />
            </div>
          </Activity>
        ))}
      </div>
    </Page>
  )
})

interface TabPageProps {
  tab: MainTab
  home: RoleHome
  goHome: () => void
}

/**
 * Its props are two strings and a lasting function, so a new badge count or a tap on the bar
 * doesn't render the pages again.
 */
const TabPage = memo(function TabPage({ tab, home, goHome }: TabPageProps) {
  const Home = homes[home]
  if (tab === 'home') return <Home />
  if (tab === 'chat') return <ChatGroups />
  // Sales has no door and would render nothing; `pick` opens its sheet instead of selecting it.
  const door = doors[tab]
  // As part of the shell this page can't close itself away, so its `close` leads to the first tab.
  return door && <LoadedView view={door.screen} props={{ close: goHome }} isPart />
})
