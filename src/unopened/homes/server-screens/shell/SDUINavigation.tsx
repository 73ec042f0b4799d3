/*
 * Shows the tab bar and the pages behind it, as the server's document describes them. The outer
 * component waits for the document, filters its items by who may see them, and falls back to the
 * older navigation when none is left. Otherwise `arrangeTabs` puts them in order, and the shell
 * draws them with a `ShellState` that holds the current tab and the way back. A pick changes the
 * bar first and the page a moment later, through a deferred value.
 */
import { observer } from 'mobx-react-lite'
import { Activity, memo, useDeferredValue, useEffect, useState } from 'react'
import { NavBar } from '#classic/kit/layout/NavBar.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { parseHexColor } from '#core/text/hexColor.ts'
import { BubblesIcon, CloseIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { useBackAround } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useApp } from '#l10n/useApp.ts'
import { mainNavigationScreen } from '#unopened/homes/role-homes/screens.ts'
import type { NavItem } from '#unopened/homes/server-screens/ScreenDocument.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { Badged } from '#unopened/kit/layout/Badged.tsx'
import { NodeIcon } from '../NodeIcon.tsx'
import { wordOf } from '../wordOf.ts'
import { ShellState } from './ShellState.ts'
import styles from './shell.module.css'
import { TabPage } from './TabPage.tsx'
import { arrangeTabs } from './tabs.ts'

/** These alone are said in the user's language. */
const NAMES: ReadonlyMap<string, string> = new Map([
  ['Home', 'nav.home'],
  ['Inventory', 'nav.inventory'],
  ['Cash', 'nav.cash'],
  ['Profile', 'nav.profile'],
])

/** The tabs that the server describes. Without any, the older navigation takes their place. */
export default observer(function SDUINavigation({ close }: ScreenProps<object>) {
  const provider = useApp().get(SDUIProvider)
  useEffect(() => void provider.ensureLoaded(), [provider])
  if (!provider.config) return <Waiting isScreen testId="shell-coming" />
  // This also leaves nothing when the document has tabs but their conditions hide them all from
  // this role or build.
  const items = provider.bottomNav.filter(provider.isVisible)
  if (items.length === 0) return <LoadedView view={mainNavigationScreen.screen} props={{ close }} onLeave={close} />
  return <Shell tabs={arrangeTabs(items, provider.role)} close={close} />
})

interface ShellProps {
  tabs: readonly NavItem[]
  close: () => void
}

const Shell = observer(function Shell({ tabs, close }: ShellProps) {
  const app = useApp()
  const { lifecycle, haptics } = app.platform
  // Made once for each mounted shell, so a document that comes anew doesn't lose the current tab
  // or the history.
  const [state] = useState(() => new ShellState(app))
  const { announcement } = app.get(SDUIProvider).config ?? {}
  const { refreshChats } = state
  // Unread counts may have changed while the app was in the background, so they are fetched again
  // when it comes to the front. The returned function ends the listening.
  useEffect(() => {
    refreshChats()
    return lifecycle.onChange((phone) => void (phone === 'front' && refreshChats()))
  }, [refreshChats, lifecycle])
  // Back goes through the visited tabs first; the shell closes only when `back` returns false.
  useBackAround(() => void (state.back() || close()))

  // A newer document may bring fewer tabs than before; then the first one is shown.
  const shown = state.current < tabs.length ? state.current : 0
  // The bar answers at once, and the page comes in pieces that hold up no finger.
  const later = useDeferredValue(shown)
  // The deferred value lags behind and needs the same check. If tab 4 was open and three tabs are
  // left, `shown` is already 0 while `later` may still be 4, and without this no page would be
  // visible.
  const page = later < tabs.length ? later : 0
  const pick = (to: number) => {
    haptics.light()
    state.go(to)
  }
  const items = tabs.map(({ id, label, icon, activeIcon }, value) => {
    const name = NAMES.get(label)
    return {
      value,
      label: name ? wordOf(app, name) : label,
      icon:
        id === 'chat' ? (
          <Badged badge={<CountBadge n={state.unread} testId="shell-unread" />}>
            <BubblesIcon />
          </Badged>
        ) : (
          <NodeIcon name={(value === shown && activeIcon) || icon} />
        ),
      testId: `shell-tab-${id}`,
    }
  })
  // The pages stay mounted inside `Activity`. A hidden one keeps its state and DOM, but React
  // cleans up its effects until it is shown again.
  return (
    <Page
      ownScroll
      testId="server-navigation"
      bottom={<NavBar items={items} value={shown} label="Brevanto" onPick={pick} />}
    >
      {announcement && (
        <p
          className={styles.announcement}
          style={{ backgroundColor: parseHexColor(announcement.bgColor), color: parseHexColor(announcement.textColor) }}
          data-testid="shell-announcement"
        >
          <span data-lines="4">{announcement.title}</span>
          {announcement.dismissible && <CloseIcon width={18} />}
        </p>
      )}
      <div className={styles.pages}>
        {tabs.map((tab, at) => (
          <Activity key={keyOf(tabs, at)} mode={at === page ? 'visible' : 'hidden'}>
            <div className={styles.page}>
              <Tab tab={tab} state={state} />
            </div>
          </Activity>
        ))}
      </div>
    </Page>
  )
})

/** The server may name two tabs alike. */
const keyOf = (tabs: readonly NavItem[], at: number) => {
  // Counts the equal ids before this one: two tabs named 'x' get the keys "x 0" and "x 1".
  const { id } = tabs[at]!
  return `${id} ${tabs.slice(0, at).filter((tab) => tab.id === id).length}`
}

/**
 * Label and icons are left out because only the bar uses them, and another id brings another key.
 * Whoever lets `TabPage` read a further field of the tab must compare it here, or the page keeps
 * the old value.
 */
const Tab = memo(
  TabPage,
  (before, after) =>
    before.state === after.state &&
    before.tab.screen === after.tab.screen &&
    before.tab.children === after.tab.children,
)
