import type { RoleText } from '#core/access/permissions.ts'
import { type RoleId, readRole } from '#core/access/roles.ts'

const EVERYBODY = ['owner', 'admin', 'manager', 'assistant_manager', 'executive', 'salesman'] as const
const ALL_BUT_SALESMEN = EVERYBODY.slice(0, 5)
const WITH_ASSISTANT = EVERYBODY.slice(0, 4)
const RUNS_THE_SHOP = EVERYBODY.slice(0, 3)

/** By heading, in the order of the list, with those for whom each tool is. */
const TOOLS = {
  saleAndPurchase: {
    sale: EVERYBODY,
    photos: WITH_ASSISTANT,
    bill: EVERYBODY,
    received: EVERYBODY,
    purchases: WITH_ASSISTANT,
    bought: EVERYBODY,
  },
  stock: {
    products: EVERYBODY,
    brands: EVERYBODY,
    names: EVERYBODY,
    transfers: EVERYBODY,
    corrections: RUNS_THE_SHOP,
    prices: ['admin', 'manager'],
    value: EVERYBODY,
  },
  reports: {
    report: WITH_ASSISTANT,
    sheets: WITH_ASSISTANT,
    register: EVERYBODY,
    month: EVERYBODY,
    finance: RUNS_THE_SHOP,
  },
  control: { excise: RUNS_THE_SHOP, audit: RUNS_THE_SHOP, warnings: RUNS_THE_SHOP, inspector: EVERYBODY },
  teamAndShops: { shops: ALL_BUT_SALESMEN, staff: RUNS_THE_SHOP, tips: ALL_BUT_SALESMEN, expenses: RUNS_THE_SHOP },
  accountAndHelp: { password: EVERYBODY, phones: EVERYBODY, help: EVERYBODY },
} as const satisfies Record<string, Record<string, readonly RoleId[]>>

type Groups = typeof TOOLS
type ToolHeading = keyof Groups
export type ToolId = { [Heading in ToolHeading]: keyof Groups[Heading] }[ToolHeading]

interface ToolGroup {
  readonly heading: ToolHeading
  readonly tools: readonly ToolId[]
}

/** What somebody of this role finds in the list. */
export function toolsOf(role: RoleText): readonly ToolGroup[] {
  const id = readRole(role)?.id
  const isFor = (roles: readonly RoleId[]) => roles === EVERYBODY || roles.some((one) => one === id)
  return Object.entries(TOOLS).map(([heading, tools]) => ({
    heading: heading as ToolHeading,
    tools: Object.entries(tools).flatMap(([tool, roles]) => (isFor(roles) ? (tool as ToolId) : [])),
  }))
}
