/*
 * Turns the server's list of tabs into the one that the shell shows: chats, sales or home, cash,
 * stock, then the rest in the order given. The main tabs get fixed ids, labels and icons and take
 * over only the screen of the item they were made from.
 */
import type { NavItem } from '#unopened/homes/server-screens/ScreenDocument.ts'

export const isSalesRole = (role: string): boolean => ['salesman', 'executive'].includes(role)

const chat: NavItem = { id: 'chat', label: 'Chat', icon: 'forum', screen: 'chat', children: [] }

/** These stand in the account sheet. */
const NEVER = ['profile', 'settings', 'more']

const tab = (id: string, label: string, icon: string, screen: string, activeIcon = icon): NavItem => ({
  id,
  label,
  icon,
  activeIcon,
  screen,
  children: [],
})

/** The server's tabs around the chats: what everybody works with comes first, in an order that never changes. */
export function arrangeTabs(items: readonly NavItem[], role: string): readonly NavItem[] {
  const sales = items.find(({ id, screen }) => id === 'sales' || screen === 'sales_list')
  const home = items.find(({ id }) => id === 'home' || id === 'dashboard')
  // The first match by id or screen wins.
  const named = (name: string) => items.find(({ id, screen }) => id === name || screen === name)
  const [cash, stock] = [named('finance'), named('inventory')]
  const first = [
    sales
      ? tab('sales', 'Sales', 'point_of_sale', sales.screen ?? 'sales_list')
      : home &&
        (isSalesRole(role)
          ? tab('sales', 'Sales', 'point_of_sale', home.screen ?? 'home')
          : tab('sales', 'Home', 'home', home.screen ?? 'home', 'home_filled')),
    cash && tab('finance', 'Cash', 'account_balance_wallet', cash.screen ?? 'finance'),
    stock && tab('inventory', 'Stock', 'inventory_2', stock.screen ?? 'inventory'),
  ]
  // Compares the objects themselves, so a second item with the screen 'finance' stays as a tab of
  // its own. Home is left out even where a sales item has taken its place.
  const others = items.filter((item) => ![sales, home, cash, stock].includes(item) && !NEVER.includes(item.id))
  return [chat, ...first.filter((item) => item !== undefined), ...others]
}
