/*
 * Decides from the role which tabs there are and which home the first one shows. A missing or
 * empty role counts as a salesman in both decisions, as both go through `idOf`.
 */
import { readRole } from '#core/access/roles.ts'

export type MainTab = 'home' | 'inventory' | 'sales' | 'cash' | 'notifications' | 'profile' | 'chat'
export type RoleHome = 'salesman' | 'assistant_manager' | 'manager' | 'admin'

/**
 * The bar keeps this order. Home must stay first, because going home selects index 0.
 */
const FIELD_TABS: readonly MainTab[] = ['home', 'inventory', 'cash', 'profile', 'chat']
const FULL_TABS: readonly MainTab[] = ['home', 'inventory', 'sales', 'cash', 'notifications', 'chat']

/** Who has no role yet sells. */
const idOf = (role: string | undefined) => (role ? readRole(role) : 'salesman')

export const isFieldRole = (role: string | undefined): boolean => ['salesman', 'executive'].includes(idOf(role) ?? '')

export const mainTabs = (role: string | undefined, hasChats: boolean): readonly MainTab[] =>
  (isFieldRole(role) ? FIELD_TABS : FULL_TABS).filter((tab) => hasChats || tab !== 'chat')

export function homeOf(role: string | undefined): RoleHome {
  const id = idOf(role)
  if (id === 'owner' || id === 'admin') return 'admin'
  // Other roles land here too: an accountant gets the salesman's home, yet the full tabs.
  return id === 'manager' || id === 'assistant_manager' ? id : 'salesman'
}
