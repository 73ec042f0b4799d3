/*
 * Turns a notification's type, category, message and metadata into what the screens show: a label,
 * a filter, a day heading, listed bottles, details and a route with the words for its button. The
 * functions keep no state, and most choices come from ordered tables of patterns in which the
 * first match wins, so the order of the rows is part of the rules. withoutOldUpdates stands apart,
 * as it works on a whole page and keeps its counts in step with its rows.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { isOlderVersion } from '#core/update/versions.ts'
import { notificationRoute, notificationRouteCandidate } from '#data/chat/notifications/notificationRoute.ts'
import type { AppNotification, NotificationListResponse } from './AppNotification.ts'

type Rules<T> = readonly (readonly [RegExp, T])[]
/**
 * Gives undefined when no rule fits, which lets callers chain a second table. The patterns must
 * not have the g flag, as test() would then remember its place between calls.
 */
const firstOf = <T>(rules: Rules<T>, text: string): T | undefined => rules.find(([rule]) => rule.test(text))?.[1]

const LABELS: ReadonlyMap<string, string> = new Map([
  ['sale_submitted', 'Sale bheji'],
  ['sale_approved', 'Sale manzoor'],
  ['sale_rejected', 'Sale na-manzoor'],
  ['inventory_health', 'Stock ki sehat'],
  ['low_stock_alert', 'Stock kam'],
  ['low_stock', 'Stock kam'],
  ['out_of_stock', 'Stock khatam'],
  ['stock_transfer_pending', 'Transfer rukka'],
  ['stock_transfer_approved', 'Transfer manzoor'],
  ['stock_transfer_rejected', 'Transfer na-manzoor'],
  ['completeness_gap', 'Kaagaz adhoora'],
  ['app_update', 'App update'],
  ['chat_message', 'Chat'],
  ['chat', 'Chat'],
  ['general', 'Soochna'],
  ['', 'Soochna'],
])

/** A type without words of its own is shown as the server writes it. */
export function notificationTypeLabel(type: string): string {
  // Lower case for the lookup and the fallback alike: LICENCE_RENEWAL has no entry and becomes
  // "Licence renewal".
  const known = type.toLowerCase()
  const words = known.replaceAll('_', ' ')
  return LABELS.get(known) ?? words.charAt(0).toUpperCase() + words.slice(1)
}

export type NotificationCategory = 'sales' | 'inventory' | 'finance' | 'audit' | 'theft' | 'system'

/**
 * These match the whole word, so an unknown category such as 'other' falls through to the type.
 */
const BY_CATEGORY: Rules<NotificationCategory> = [
  [/^sales?$/, 'sales'],
  [/^(inventory|stock)$/, 'inventory'],
  [/^(finance|cash|expense)$/, 'finance'],
  [/^(audit|approval)$/, 'audit'],
  [/^(theft|security)$/, 'theft'],
  [/^(system|reminder|alarm)$/, 'system'],
]
/**
 * Looser than the table above, so rows overlap: 'cash_audit' fits finance and audit, and finance
 * comes first.
 */
const BY_TYPE: Rules<NotificationCategory> = [
  [/^sale|daily_sales|^new_sale$/, 'sales'],
  [/^inventory|stock|^transfer/, 'inventory'],
  [/^cash|^finance|expense|payment|vendor/, 'finance'],
  [/audit|approval|completeness|verify/, 'audit'],
  [/theft|security|fraud/, 'theft'],
  [/^(general|system|announcement|app_update)$|^chat/, 'system'],
]

/** Under which filter it stands; some stand only under "All". */
export const notificationCategoryKey = ({ category, type }: Pick<AppNotification, 'category' | 'type'>) =>
  firstOf(BY_CATEGORY, category?.toLowerCase() ?? '') ?? firstOf(BY_TYPE, type.toLowerCase())

/** By the phone's own days. */
export function dayGroupLabel(createdAt: Date, now: Date): string {
  const [day, today] = [phoneToday(createdAt), phoneToday(now)]
  if (day === today) return 'Today'
  if (day === addDays(today, -1)) return 'Yesterday'
  // The seventh day back is already outside: on 10 March, 4 March is in "This Week" and 3 March
  // gets its date.
  return day > addDays(today, -7) ? 'This Week' : formatDate(createdAt, 'MMMM d, yyyy')
}

interface StockItem {
  readonly name: string
  readonly size?: string
}

const ABOUT_BOTTLES = /^(low_stock|low_stock_alert|stock_alert|out_of_stock|inventory_health)$/i

/** The bottles that a message about the stock lists. Any other message may have a hyphen too, and is shown whole. */
export function parseStockItems({ type, message }: Pick<AppNotification, 'type' | 'message'>): StockItem[] {
  const text = message.replace(/→ Tap to (view|check)/g, '')
  if (!ABOUT_BOTTLES.test(type) || !text.includes(' - ')) return []
  // Cuts at the first bullet, then at a count such as "+4 more": "A - 750ml, B - 180ml, +4 more •
  // C - 1L" leaves A and B with a trailing comma, whose blank piece is dropped below.
  const [listed = ''] = text.split('•', 1)[0]!.split(/\+\d+ more/, 1)
  return listed.split(',').flatMap((piece) => {
    const name = piece.trim()
    const at = name.indexOf(' - ')
    if (!name) return []
    // The 3 is the length of " - ". A piece without that separator is a name alone, and a hyphen
    // without spaces stays in the name.
    return at > 0 ? { name: name.slice(0, at).trim(), size: name.slice(at + 3).trim() } : { name }
  })
}

/**
 * Entries must be in lower case, because keys are lowered before the lookup.
 */
const NOT_SHOWN = new Set(
  `items products type action_url actionurl tenant_id channel_id thread_id reminder_id apk_url record_id sale_id
  transfer_id daily_sales_id group_id action target_version user_id shop_id`.split(/\s+/),
)

/** What else came with it, for people to read: the ids in it are for the app. */
export const shownDetails = (metadata: JsonObject): (readonly [title: string, value: string])[] =>
  Object.entries(metadata)
    .filter(([key]) => key && !NOT_SHOWN.has(key.toLowerCase()))
    .map(([key, value]) => [titleOf(key), typeof value === 'object' ? JSON.stringify(value) : String(value)])

/**
 * 'entered_by' becomes "Entered By". An underscore at either end leaves an empty word, and trim
 * removes its space.
 */
const titleOf = (key: string) =>
  key
    .split(/[_ ]+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')
    .trim()

/** The page that it speaks of. Most general ones have only this list, and one is there already. */
export function routeOfNotification({ type, actionUrl = '', metadata = {} }: AppNotification): string | undefined {
  // The spread comes first so that the notification's own type and action URL win over metadata
  // keys of the same name.
  const route =
    notificationRouteCandidate(type, actionUrl, metadata) ??
    notificationRoute({ ...metadata, type, action_url: actionUrl })
  // Compared without the query, so '/notifications?x=1' counts as this list too.
  return route?.split('?', 1)[0] === '/notifications' ? undefined : route
}

const ACTIONS: ReadonlyMap<string, string> = new Map([
  ['/sales/pending', 'Pending sales kholo'],
  ['/sales/entry', 'Sale entry kholo'],
  ['/inventory', 'Inventory kholo'],
  ['/reports/stock', 'Stock report kholo'],
  ['/finance', 'Finance kholo'],
  ['/expenses', 'Kharch kholo'],
  ['/audit', 'Audit kholo'],
  ['/chat', 'Chat kholo'],
  ['/purchases/list', 'Purchases kholo'],
])
/**
 * Used when neither the path nor the server gives words. 'inventory_sale' gives "View Sales", as
 * that row comes before inventory.
 */
const VIEWS: Rules<string> = [
  [/stock|out_of/, 'View Inventory'],
  [/sale/, 'View Sales'],
  [/cash/, 'View Cash'],
  [/finance/, 'View Finance'],
  [/inventory/, 'View Inventory'],
]

/** What the button says that leads there. */
export function notificationActionLabel(route: string, { type, actionLabel }: AppNotification): string {
  const path = route.split('?', 1)[0]!
  // Looks at the whole route, since focus= is in the query that path has lost.
  const isOne = route.includes('focus=')
  if (path === '/sales/history' || path === '/sales/list') return isOne ? 'Yahi sale kholo' : 'Sale history kholo'
  if (path === '/inventory/transfers/approvals') return isOne ? 'Yahi transfer kholo' : 'Transfer approvals kholo'
  // Words for the path outrank the server's label. The || lets an empty label fall through to the
  // type.
  return ACTIONS.get(path) ?? (actionLabel || firstOf(VIEWS, type.toLowerCase()) || 'View Details')
}

/** Without news of an app that this phone has already. */
export function withoutOldUpdates(page: NotificationListResponse, installed: string): NotificationListResponse {
  const isOld = ({ type, metadata }: AppNotification) => {
    const target = String(metadata?.target_version ?? '')
    // An update without a target version stays, and one equal to the installed version counts as
    // old.
    return type === 'app_update' && target.trim() !== '' && !isOlderVersion(installed, target)
  }
  // Without an installed version nothing can be compared, so the page is handed back as it came.
  const old = installed ? page.notifications.filter(isOld) : []
  if (old.length === 0) return page
  // Rows are matched by identity, as ids may be empty. Old rows that were read already lower only
  // the total, and the unread count stops at 0.
  return {
    notifications: page.notifications.filter((one) => !old.includes(one)),
    totalCount: page.totalCount - old.length,
    unreadCount: Math.max(0, page.unreadCount - old.filter(({ isRead }) => !isRead).length),
  }
}
