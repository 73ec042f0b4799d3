/*
 * Turns the JSON of a page of notifications into typed objects, accepting several field names for
 * the same thing. `readNotifications` reads the list and the counts and has `readOne` read the
 * entries, with `metadataOf`, `nonEmpty` and `priorityOf` settling the less regular fields.
 * Missing texts, flags and counts get defaults, so undefined appears only where the types allow
 * it.
 */
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'

export type NotificationPriority = 'low' | 'normal' | 'high' | 'urgent'

/** Something that the server has announced to one person. */
export interface AppNotification {
  readonly id: string
  readonly type: string
  readonly category: string | undefined
  readonly title: string
  readonly message: string
  readonly actionUrl: string | undefined
  readonly actionLabel: string | undefined
  readonly metadata: JsonObject | undefined
  readonly isRead: boolean
  readonly createdAt: Date
  readonly priority: NotificationPriority
}

export interface NotificationListResponse {
  readonly notifications: readonly AppNotification[]
  /** Of all pages, as are the unread ones. */
  readonly totalCount: number
  readonly unreadCount: number
}

/** What has no time counts as new `now`. Throws when anything in it is of another kind. */
export const readNotifications =
  (now: Date) =>
  (json: unknown): NotificationListResponse => {
    // Anything but an object is read as an empty one, which makes both counts 0. The entries are
    // taken from "data" only when "notifications" is absent.
    const page = new JsonFields(isJsonObject(json) ? json : {})
    return {
      notifications: page.list(page.value('notifications') === undefined ? 'data' : 'notifications', readOne(now)),
      totalCount: page.integer('total_count', 'totalCount', 'total') ?? 0,
      unreadCount: page.integer('unread_count', 'unreadCount') ?? 0,
    }
  }

const readOne =
  (now: Date) =>
  (fields: JsonFields): AppNotification => {
    // Read first, because the category may be inside it: one that is missing, empty or no text at
    // the top is looked for there.
    const metadata = metadataOf(fields)
    return {
      id: fields.text('id') ?? '',
      type: fields.text('type') ?? 'system',
      category: nonEmpty(fields.value('category')) ?? nonEmpty(metadata?.category),
      title: fields.text('title') ?? '',
      message: fields.text('message', 'body') ?? '',
      actionUrl: fields.text('action_url', 'actionUrl'),
      actionLabel: fields.text('action_label', 'actionLabel'),
      metadata,
      isRead: fields.flag('is_read', 'isRead') ?? false,
      createdAt: fields.dateTime('created_at', 'createdAt') ?? now,
      priority: priorityOf(fields.text('priority', 'severity')),
    }
  }

/** Some servers send it under "data", as an object or as its text. */
function metadataOf({ json }: JsonFields): JsonObject | undefined {
  // An object under "metadata" wins, and "data" isn't looked at then. The text '{}' is left
  // unparsed and so ends as undefined, like having no metadata at all.
  if (isJsonObject(json.metadata)) return json.metadata
  const data = typeof json.data === 'string' && json.data !== '{}' ? parseJson(json.data) : json.data
  return isJsonObject(data) ? data : undefined
}

/**
 * A number or an object gives undefined here instead of an error.
 */
const nonEmpty = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/**
 * Case doesn't matter: "HIGH" gives 'high'. "critical" becomes 'urgent', and a missing or unknown
 * word, such as "info", becomes 'normal'.
 */
function priorityOf(text = ''): NotificationPriority {
  const word = text.toLowerCase()
  if (word === 'critical') return 'urgent'
  return word === 'low' || word === 'high' || word === 'urgent' ? word : 'normal'
}
