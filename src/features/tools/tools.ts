/*
 * Decides which tools a role finds, from one table that also fixes their order and headings. The
 * ids and heading names are types derived from that table, so the icons and the calls that open a
 * tool are checked against it. Permissions are asked of may; tools marked with ALL skip that
 * question.
 */
import { may, type Permission } from '#core/access/permissions.ts'
import type { RoleText } from '#core/access/roles.ts'

const ALL = 'everybody'

/** By heading, in the order of the list, with what one must be allowed to do to find each tool. */
const TOOLS = {
  saleAndPurchase: {
    sale: ALL,
    photos: 'seeReports',
    bill: ALL,
    received: ALL,
    purchases: 'approveStockPurchases',
    bought: ALL,
  },
  stock: {
    products: ALL,
    brands: ALL,
    names: ALL,
    transfers: ALL,
    corrections: 'correctStock',
    prices: 'reviewProductChanges',
    value: ALL,
  },
  reports: { report: 'seeReports', sheets: 'seeReports', register: ALL, month: ALL, finance: 'seeFinance' },
  control: { excise: 'auditShops', audit: 'auditShops', warnings: 'auditShops', inspector: ALL },
  teamAndShops: { shops: 'seeShopsAndTips', staff: 'manageFirm', tips: 'seeShopsAndTips', expenses: 'seeFinance' },
  accountAndHelp: { password: ALL, phones: ALL, help: ALL },
} as const satisfies Record<string, Record<string, Permission | typeof ALL>>

type Groups = typeof TOOLS
type ToolHeading = keyof Groups
/**
 * Indexing the mapped type by all headings joins their keys into one union, so a tool added to
 * TOOLS becomes a valid id at once.
 */
export type ToolId = { [Heading in ToolHeading]: keyof Groups[Heading] }[ToolHeading]

interface ToolGroup {
  readonly heading: ToolHeading
  /**
   * Can be empty: a salesman gets teamAndShops with no tools. The group is still returned, and the
   * screen drops it.
   */
  readonly tools: readonly ToolId[]
}

/** What somebody of this role finds in the list. */
export const toolsOf = (role: RoleText): readonly ToolGroup[] =>
  Object.entries(TOOLS).map(([heading, tools]) => ({
    heading: heading as ToolHeading,
    tools: Object.entries(tools).flatMap(([tool, action]) =>
      action === ALL || may(role, action) ? (tool as ToolId) : [],
    ),
  }))
