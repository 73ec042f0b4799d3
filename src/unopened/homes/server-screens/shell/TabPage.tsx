/*
 * Picks the page for one tab by a chain of checks, and the first that fits wins. Chats come first,
 * then a tab with children, then the ids that `arrangeTabs` gives out, then the screen names that
 * the app has pages for. What is left goes to the server's own screen of that name. Moving a check
 * changes which page a tab opens.
 */
import { observer } from 'mobx-react-lite'
import { enterSlip } from '#classic/features/purchases/slip-entry/screens.ts'
import { inventoryScreen } from '#classic/features/stock/inventory/screens.ts'
import { stockScreen } from '#classic/features/stock/stock-value/screens.ts'
import { stockTransferRequestScreen } from '#classic/features/stock/transfers/screens.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { chatFirstHomeScreen, chatInboxScreen } from '#unopened/homes/chat-first/screens.ts'
import { SalesmanHome } from '#unopened/homes/role-homes/screens.ts'
import type { NavItem } from '#unopened/homes/server-screens/ScreenDocument.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { cashManagementScreen, cashScreen } from '#unopened/money/cash/screens.ts'
import { serverScreen } from '../doors.ts'
import { NodeIcon } from '../NodeIcon.tsx'
import SDUIScreen from '../SDUIScreen.tsx'
import type { ShellState } from './ShellState.ts'
import { isSalesRole } from './tabs.ts'

interface Props {
  tab: NavItem
  state: ShellState
}

/** What a tab shows: a page of the app itself, or one that the server describes. */
export const TabPage = observer(function TabPage({ tab, state }: Props) {
  const app = useApp()
  const { role } = app.get(SDUIProvider)
  const { id, screen, children } = tab
  // A page in a tab can't be closed like one on the stack, so its `close` leads to the first tab.
  const { goHome: close } = state
  if (screen === 'chat') return <LoadedView view={chatInboxScreen.screen} props={{ close }} isPart />
  if (children.length > 0) return <MorePage items={children} />
  // These three go by id, and `arrangeTabs` sets the ids itself: a salesman's home item arrives
  // here as 'sales', whatever its screen is.
  if (id === 'sales') return <LoadedView view={chatFirstHomeScreen.screen} props={{ close }} isPart />
  if (id === 'finance') return <LoadedView view={cashScreen.screen} props={{ close }} isPart />
  if (id === 'inventory') {
    return <LoadedView view={stockScreen.screen} props={{ close, onPurchase: () => enterSlip(app) }} isPart />
  }
  // Without this check the lines below would have no name to look up.
  if (!screen) return <StateView text="No screen configured" />
  // All three names lead to the same place, and the server's page is asked for as "home" whichever
  // of them was given.
  if (['home', 'dashboard', 'salesman_home'].includes(screen)) {
    return isSalesRole(role) ? <SalesmanHome /> : <SDUIScreen screenId="home" isTab close={close} />
  }
  // These two are reached by a tab with another id. If the document has a 'finance' tab and also
  // one with the id 'money' and the screen 'finance', the second keeps its id and opens this page,
  // not the one above.
  if (screen === 'inventory') return <LoadedView view={inventoryScreen.screen} props={{ close }} isPart />
  if (screen === 'finance') return <LoadedView view={cashManagementScreen.screen} props={{ close }} isPart />
  if (screen === 'stock_transfer' || screen === 'transfers') {
    return <LoadedView view={stockTransferRequestScreen.screen} props={{ close }} isPart />
  }
  return <SDUIScreen screenId={screen} isTab close={close} />
})

/**
 * The children have conditions of their own, so they are filtered here again. An entry without a
 * screen stays in the list but can't be tapped.
 */
const MorePage = observer(function MorePage({ items }: { items: readonly NavItem[] }) {
  const { isVisible } = useApp().get(SDUIProvider)
  return (
    <Page title="More">
      {items.filter(isVisible).map(({ id, label, icon, screen }, at) => (
        <Row
          // biome-ignore lint/suspicious/noArrayIndexKey: the server may name two alike
          key={at}
          chevron
          lead={<NodeIcon name={icon} />}
          title={label}
          testId={`more-${id}`}
          onTap={screen ? () => open(serverScreen, { screenId: screen }) : undefined}
        />
      ))}
    </Page>
  )
})
