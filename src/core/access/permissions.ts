import { type RoleId, type RoleText, readRole } from './roles.ts'

const RUNS_THE_SHOP = ['owner', 'admin', 'manager'] as const
const WITH_ASSISTANT = [...RUNS_THE_SHOP, 'assistant_manager'] as const
const WITH_MAKER = ['saas_admin', ...RUNS_THE_SHOP] as const
const ADMINS = ['saas_admin', 'owner', 'admin'] as const

/**
 * Who may do what: asked by routes, buttons and handlers alike. A missing or unknown role is on no list, and so may do
 * no more than a salesman. Some lists leave the owner out on purpose.
 */
const WHO = {
  approveSales: RUNS_THE_SHOP,
  approveDeposits: RUNS_THE_SHOP,
  paySuppliers: RUNS_THE_SHOP,
  enterBankMovements: RUNS_THE_SHOP,
  addSuppliers: RUNS_THE_SHOP,
  addBanks: RUNS_THE_SHOP,
  addShops: RUNS_THE_SHOP,
  recordShortDeliveries: RUNS_THE_SHOP,
  checkDeclarations: RUNS_THE_SHOP,
  declareLongAgo: RUNS_THE_SHOP,
  openTeam: RUNS_THE_SHOP,
  seeBanks: WITH_ASSISTANT,
  seeDeposits: WITH_ASSISTANT,
  approveStockPurchases: WITH_ASSISTANT,
  cancelStockPurchases: RUNS_THE_SHOP,
  /** Others only ask for bottles. */
  decideTransfers: WITH_ASSISTANT,
  openSuppliers: [...WITH_ASSISTANT, 'executive'],
  /** The team and the shops, in the classic interface. */
  manageFirm: WITH_MAKER,
  startChats: WITH_MAKER,
  removeMembers: ADMINS,
  seeFirstSteps: ['owner', 'admin'],
  seePrivateReview: ['owner', 'admin'],
  writeExpenses: [...RUNS_THE_SHOP, 'salesman'],
  reportOwnDays: ['salesman', 'assistant_manager'],
  /** Until they hand it over. */
  holdCash: ['salesman', 'executive', 'assistant_manager'],
  attachPdfs: ['saas_admin', ...WITH_ASSISTANT, 'executive'],
  manageProducts: ['saas_admin', ...WITH_ASSISTANT],
  resetCash: ['admin'],
  setBalances: ADMINS,
  /** Everybody else has it corrected by somebody above him. */
  correctOwnCash: ['owner'],
  revertSales: ['admin', 'saas_admin'],
  auditShops: RUNS_THE_SHOP,
  reviewProductChanges: ['admin', 'manager'],
  correctStock: RUNS_THE_SHOP,
  seeFinance: RUNS_THE_SHOP,
  seeReports: WITH_ASSISTANT,
  seeShopsAndTips: ['saas_admin', ...WITH_ASSISTANT, 'executive'],
} satisfies Record<string, readonly RoleId[]>

export type Permission = keyof typeof WHO

const isOneOf = (role: RoleText, roles: readonly (RoleId | undefined)[]) => roles.includes(readRole(role))

export const may = (role: RoleText, action: Permission): boolean => isOneOf(role, WHO[action])

/** Owner, admin or manager. */
export const runsTheShop = (role: RoleText): boolean => isOneOf(role, RUNS_THE_SHOP)

/** How many days back a day may still be declared. */
export const declarationDays = (role: RoleText): number => (may(role, 'declareLongAgo') ? 62 : 7)

const PAGES: Readonly<Record<string, Permission>> = {
  '/v2/team': 'openTeam',
  '/v2/dukan-jodo': 'addShops',
  '/bank-accounts': 'seeBanks',
  '/v2/deposits': 'seeDeposits',
  '/vendors': 'openSuppliers',
}

/** Whether somebody of that role may open the address; every page without a rule is open to all. */
export function mayOpen(role: RoleText, path: string): boolean {
  const page = path.startsWith('/vendors/') ? '/vendors' : path.replace(/\/+$/, '')
  const action = Object.hasOwn(PAGES, page) ? PAGES[page] : undefined
  return action === undefined || may(role, action)
}
