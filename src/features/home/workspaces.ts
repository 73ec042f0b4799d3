import { readRole } from '#core/access/roles.ts'

/** Chats, Today, Stock, Accounts: by number, as their controls are named. */
export type Workspace = 0 | 1 | 2 | 3
export const INBOX = 0
export const TODAY = 1
export const STOCK = 2
export const ACCOUNTS = 3

/** An unknown role, or none, has the chats and nothing else. */
export function workspaceTabsForRole(role: string | undefined): readonly Workspace[] {
  switch (readRole(role)) {
    case 'owner':
    case 'admin':
    case 'manager':
    case 'assistant_manager':
      return [INBOX, TODAY, STOCK, ACCOUNTS]
    case 'salesman':
      return [INBOX, STOCK, ACCOUNTS]
    default:
      return [INBOX]
  }
}
