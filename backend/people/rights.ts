import { refuse } from '../answers.ts'
import type { Person } from './People.ts'

const MANAGERS = ['owner', 'admin', 'manager']
const OFFICE = [...MANAGERS, 'assistant_manager']

/** What the server lets each role do. Never taken from the app: a wrong idea that it has of this must turn a test red. */
const WHO = {
  addSuppliers: MANAGERS,
  approveStockPurchases: OFFICE,
  cancelStockPurchases: MANAGERS,
  recordShortDeliveries: MANAGERS,
  manageProducts: ['saas_admin', ...OFFICE],
  manageTeam: ['saas_admin', ...MANAGERS],
  removeMembers: ['saas_admin', 'owner', 'admin'],
  revertSales: ['saas_admin', 'admin'],
}
export type ServerAction = keyof typeof WHO

export const may = ({ role }: Person, action: ServerAction): boolean => WHO[action].includes(role)

export const runsTheShop = ({ role }: Person): boolean => MANAGERS.includes(role)

/** The same person, if he runs the shop; else 403. */
export function manager(me: Person): Person {
  if (!runsTheShop(me)) refuse(403, { code: 'not_allowed', error: 'Only those who run the shop may do this' })
  return me
}
