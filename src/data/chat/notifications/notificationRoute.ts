/*
 * Turns what came with a notification into a route inside the app. The sources are asked in a
 * fixed order, and the first that knows a place wins: certain types, the address, record ids, the
 * action, and last the ordinary type. The tables are built once when the module loads and only
 * read afterwards. Values from outside go through textOf, so anything that isn't a string counts
 * as empty.
 */
import { idLike } from '#core/ids/uuid.ts'

/** What came with a notification: texts by name, from outside. */
export type TapData = Readonly<Record<string, unknown>>

/**
 * Addresses with one of these paths are opened as they are, query included. A route found by type
 * must also have its path here before the notification centre gets it.
 */
const ALLOWED = new Set(
  `/home /dashboard /chat /inventory /inventory/transfers /inventory/transfers/approvals /sales/entry /sales/list
  /sales/history /sales/pending /sales/dashboard /finance /finance/approvals /finance/requests /finance/submissions
  /finance/history /expenses /vendors /bank-accounts /purchases/list /purchases/new /purchases/history /reports
  /reports/sales /reports/stock /reports/pnl /reports/cashflow /notifications /notifications/preferences /audit
  /physical-audit /theft-detection /security /settings /profile /shops /staff /excise /monthly-register /tips`.split(
    /\s+/,
  ),
)

/**
 * What follows the prefix must be an id as a whole: "/m/sales/<id>/x" leaves "<id>/x", fails here
 * and falls to its section, "/sales/list".
 */
const RECORDS = [
  ['/m/sales/', '/sales/history?focus='],
  ['/m/daily-sales/', '/sales/history?focus='],
  ['/m/inventory/transfers/', '/inventory/transfers/approvals?focus='],
  ['/vendors/', '/vendors/'],
  ['/m/vendors/', '/vendors/'],
] as const

/**
 * The first match wins, so longer sections stand before shorter ones: "/m/finance/expenses/7" must
 * meet "/expenses" before "/finance". The health page needs its own entry, since a section matches
 * only whole or followed by a slash.
 */
const SECTIONS = [
  ['/m/reports/stock-ledger', '/reports/stock'],
  ['/m/reports/stock-ledger-health', '/reports/stock'],
  ['/m/reports/sales', '/reports/sales'],
  ['/m/reports', '/reports'],
  ['/m/inventory/stock', '/inventory'],
  ['/m/inventory', '/inventory'],
  ['/m/sales/pending', '/sales/pending'],
  ['/m/sales', '/sales/list'],
  ['/m/finance/expenses', '/expenses'],
  ['/m/finance', '/finance'],
  ['/m/purchases', '/purchases/list'],
  ['/m/vendors', '/vendors'],
] as const

/**
 * Words are in lower case because the incoming action is lowered before the look-up.
 */
const ACTIONS = placesOf({
  '/sales/pending': 'view_pending_sales open_sale_approval open_daily_sales_approval open_sale_return_approval',
  '/sales/list': 'open_sale_details',
  '/sales/entry': 'submit_sales',
  '/inventory': 'view_low_stock',
  '/audit': 'start_audit',
  '/finance': 'view_settlements view_overdue',
  '/purchases/list': 'open_purchase_approval',
})

/** Types whose place is certain, whatever address came with them. */
const FIRST_TYPES = placesOf({
  '/finance/requests': 'cash_request cash_collection',
  '/v2/deposits': 'cash_submission deposit_submitted deposit_approved deposit_rejected',
  '/home?tab=stock': 'inventory_health low_stock low_stock_alert stock_alert inventory_update stock_update',
})

/**
 * Asked only after address, ids and action have said nothing, unlike the certain types above.
 */
const TYPES = placesOf({
  '/chat': 'chat_message chat',
  '/sales/list': 'sale_submitted sale_approved sale_rejected sales sale new_sale',
  '/inventory/transfers/approvals': 'stock_transfer_pending',
  '/inventory/transfers': 'stock_transfer_approved stock_transfer_rejected',
  '/audit': 'completeness_gap',
  '/sales/entry': 'daily_sales daily_sales_reminder',
  '/finance': 'cash',
  '/inventory': 'inventory',
  '/notifications': 'system general announcement security theft audit',
  '/home': 'app_update update_app',
})

/** Where a tap leads before old addresses are mapped; undefined means the home. */
export function notificationRoute(data: TapData): string | undefined {
  const type = textOf(data.type)
  return (
    FIRST_TYPES.get(type.trim().toLowerCase()) ??
    notificationRouteCandidate(type, textOf(data.action_url), data) ??
    routeOfType(type, data)
  )
}

/** The screen that a notification has to open, if any: the notification centre shows an arrow only then. */
export function notificationRouteCandidate(type: string, actionUrl: string, data: TapData): string | undefined {
  const ofType = () => {
    const route = routeOfType(type, data)
    // Only the path is compared, so "/chat?group=…" passes as "/chat".
    return route && ALLOWED.has(route.split('?', 1)[0]!) ? route : undefined
  }
  const route = routeOfAddress(actionUrl.trim().replace(/^brevanto:\/\//, '/'))
  // An empty route ends the search here, before the ids are looked at. For "/m/vendors/abc" with
  // type "cash" and a record id, notificationRoute then goes on to the type and opens "/finance".
  if (route !== undefined) return route || undefined
  return routeOfRecord(data) ?? ACTIONS.get(textOf(data.action).trim().toLowerCase()) ?? ofType()
}

/** '' when the address names a supplier that can't be one: an id beside it would open something else. */
function routeOfAddress(address: string): string | undefined {
  if (!address.startsWith('/')) return undefined
  const path = address.split('?', 1)[0]!
  if (ALLOWED.has(path)) return address
  for (const [prefix, route] of RECORDS) {
    const id = path.slice(prefix.length)
    if (path.startsWith(prefix) && idLike(id)) return route + id
  }
  // Suppliers with a proper id have returned from the loop already, so what gets here has a bad
  // one.
  if (/^(\/m)?\/vendors\//.test(path)) return ''
  return SECTIONS.find(([section]) => path === section || path.startsWith(`${section}/`))?.[1]
}

function routeOfRecord(data: TapData): string | undefined {
  const idIn = (...names: string[]) => names.map((name) => textOf(data[name]).trim()).find(idLike)
  // The first name holding an id wins, and sales go before transfers and groups. With record_id
  // "x" and sale_id 7, both are passed over and daily_sales_id is taken.
  const record = idIn('record_id', 'sale_id', 'daily_sales_id')
  if (record) return `/sales/history?focus=${record}`
  const transfer = idIn('transfer_id')
  if (transfer) return `/inventory/transfers/approvals?focus=${transfer}`
  const group = idIn('group_id')
  return group && `/chat?group=${group}`
}

function routeOfType(type: string, data: TapData): string | undefined {
  const route = TYPES.get(type.toLowerCase())
  const group = textOf(data.group_id).trim()
  // The group isn't checked to be an id here, so it is encoded: "x&record=1" stays one value and
  // can't add a parameter.
  return route === '/chat' && group ? `/chat?group=${encodeURIComponent(group)}` : route
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/**
 * Turns "place: words" round into "word: place". A Map, unlike a plain object, finds nothing for a
 * type such as "constructor".
 */
function placesOf(names: Readonly<Record<string, string>>): ReadonlyMap<string, string> {
  return new Map(Object.entries(names).flatMap(([place, words]) => words.split(' ').map((word) => [word, place])))
}
