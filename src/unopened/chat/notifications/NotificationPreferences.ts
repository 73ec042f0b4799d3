/*
 * Turns a server's notification preferences into a complete typed record and back into JSON.
 * Reading first finds the record within its wrapping, then reads field by field, with a usual
 * value wherever one is missing or of the wrong type. Writing uses the server's names again, and
 * unknown flags among the alert types and categories are kept on the way. The usual preferences
 * are what reading an empty record gives.
 */
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'

export interface ChannelSettings {
  readonly inApp: boolean
  readonly push: boolean
  readonly email: boolean
  readonly sms: boolean
  readonly whatsapp: boolean
}
export type Channel = keyof ChannelSettings

export interface ReminderSettings {
  readonly id: string
  readonly name: string
  readonly description: string
  readonly category: string
  readonly enabled: boolean
  /** "21:00", by the phone's clock. */
  readonly time: string
  /** "mon" to "sun" in the order in which they were chosen, or "daily" alone. */
  readonly days: readonly string[]
}

/** What a person wants to be told of, and how. The whole record is sent with each change. */
export interface NotificationPreferences {
  /**
   * This and the next two are undefined where the record names none, and are then left out on
   * writing.
   */
  readonly id: string | undefined
  readonly tenantId: string | undefined
  readonly userId: string | undefined
  readonly channels: ChannelSettings
  /** No page changes these and the next five: they go back as they came. */
  readonly alertTypes: JsonObject
  readonly categories: JsonObject
  readonly minimumSeverity: string
  readonly digestMode: boolean
  readonly digestFrequency: string
  readonly reminders: readonly ReminderSettings[]
  readonly quietHoursEnabled: boolean
  readonly quietHoursStart: string | undefined
  readonly quietHoursEnd: string | undefined
}

/**
 * Our name, the server's key, and the value when the server says nothing. Reading and writing both
 * go by this table, so a channel missing here would be neither read nor sent.
 */
const CHANNELS: readonly (readonly [Channel, key: string, usually: boolean])[] = [
  ['inApp', 'in_app', true],
  ['push', 'push', true],
  ['email', 'email', false],
  ['sms', 'sms', false],
  ['whatsapp', 'whatsapp', false],
]
const CATEGORIES = ['sales', 'inventory', 'finance', 'security', 'system']
/**
 * The first name is the one under which a flag is kept and sent; the others are only looked for
 * when reading.
 */
const ALERTS = [
  ['low_stock', 'lowStock'],
  ['cash_shortage', 'cashShortage'],
  ['sales_target', 'salesTarget'],
  ['price_change', 'priceChange'],
  ['new_order', 'newOrder'],
  ['payment_due', 'paymentDue'],
  ['system_alert', 'systemAlert'],
]

/**
 * Sunday is left out. The days are spelled as in ReminderSettings.
 */
const WORKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat']
const REMINDERS: readonly ReminderSettings[] = [
  {
    id: 'daily_sales',
    name: 'Daily Sales Reminder',
    description: 'Remind if daily sales not submitted',
    category: 'sales',
    enabled: true,
    time: '21:00',
    days: WORKDAYS,
  },
  {
    id: 'low_stock',
    name: 'Low Stock Alert',
    description: 'Alert when stock runs low',
    category: 'inventory',
    enabled: true,
    time: '09:00',
    days: ['daily'],
  },
  {
    id: 'cash_collection',
    name: 'Cash Collection Reminder',
    description: 'Remind about pending cash collection',
    category: 'finance',
    enabled: false,
    time: '18:00',
    days: WORKDAYS,
  },
]

/**
 * The first name that holds a string wins, and a value of another type is passed over: with
 * `minimum_severity: 3` and `minimumSeverity: 'warning'` it gives "warning". An empty string
 * counts as found, so the `??` of the callers doesn't replace it.
 */
const textIn = (fields: JsonFields, ...names: string[]) =>
  names.map((name) => fields.value(name)).find((value) => typeof value === 'string')
/**
 * Looks for the type and not for truth, so a false is found and returned. The callers need `??`
 * here: with `||` a flag switched off would turn on again wherever the usual value is true.
 */
const flagIn = (fields: JsonFields, ...names: string[]) =>
  names.map((name) => fields.value(name)).find((value) => typeof value === 'boolean')

/** Each field by itself: what is odd in one has its usual value, and the others stay as they are chosen. */
function readRecord(fields: JsonFields): NotificationPreferences {
  const { json } = fields
  return {
    id: fields.anyText('id'),
    tenantId: fields.anyText('tenant_id'),
    userId: fields.anyText('user_id'),
    channels: readChannels(fields),
    alertTypes: readFlags(json.alert_types, ALERTS),
    categories: readFlags(
      json.categories,
      CATEGORIES.map((name) => [name, `${name}_enabled`]),
    ),
    minimumSeverity: textIn(fields, 'minimum_severity', 'minimumSeverity') ?? 'info',
    digestMode: flagIn(fields, 'digest_mode', 'digestMode') ?? false,
    digestFrequency: textIn(fields, 'digest_frequency', 'digestFrequency') ?? 'daily',
    reminders: Array.isArray(json.reminders) ? fields.anyList('reminders', readReminder) : REMINDERS,
    quietHoursEnabled: flagIn(fields, 'quiet_hours_enabled', 'quietHoursEnabled') ?? false,
    quietHoursStart: fields.anyText('quiet_hours_start'),
    quietHoursEnd: fields.anyText('quiet_hours_end'),
  }
}

/** Older servers have them beside everything else, as "push_enabled". */
function readChannels(fields: JsonFields): ChannelSettings {
  // Once `channels` is an object, it alone counts: `{ channels: {}, push_enabled: false }` gives
  // push its usual true. Anything else there, such as a list, sends the search to the flat names.
  const own = isJsonObject(fields.json.channels) ? new JsonFields(fields.json.channels, 'channels') : undefined
  return Object.fromEntries(
    CHANNELS.map(([name, key, usually]) => [
      name,
      (own ? flagIn(own, key, name) : flagIn(fields, `${key}_enabled`, `${name}Enabled`)) ?? usually,
    ]),
  ) as Record<Channel, boolean>
}

/** On unless said otherwise. What else the server keeps there stays. */
function readFlags(value: unknown, names: readonly (readonly string[])[]): JsonObject {
  const json = isJsonObject(value) ? value : {}
  const fields = new JsonFields(json)
  // The known flags are spread last and so win over the raw ones. From `{ sales_enabled: false }`
  // comes `sales: false`, with `sales_enabled` still beside it; had both been booleans, `sales`
  // would decide.
  return { ...json, ...Object.fromEntries(names.map((keys) => [keys[0], flagIn(fields, ...keys) ?? true])) }
}

/**
 * A half-filled reminder is completed, not dropped: `{ id: 'a', name: 'A' }` becomes one that is
 * enabled, at 09:00, daily, in the category "system".
 */
const readReminder = (fields: JsonFields): ReminderSettings => ({
  id: textIn(fields, 'id') ?? '',
  name: textIn(fields, 'name') ?? '',
  description: textIn(fields, 'description') ?? '',
  category: textIn(fields, 'category') ?? 'system',
  enabled: flagIn(fields, 'enabled') ?? true,
  time: textIn(fields, 'time') ?? '09:00',
  days: fields.value('days') === undefined ? ['daily'] : fields.anyTexts('days'),
})

/** The record in an answer, which servers wrap in several ways. */
function recordIn(json: unknown): JsonObject | undefined {
  // Of a list only the first record counts. An empty list gives undefined here and ends at the
  // next line.
  const whole = Array.isArray(json) ? json[0] : json
  if (!isJsonObject(whole)) return undefined
  if (Array.isArray(json)) return whole
  // `data` goes before `preferences`, and what is no object is passed over. With `{ preferences:
  // null }` the whole answer is taken for the record, and every field gets its usual value.
  return [whole.data, whole.preferences].find(isJsonObject) ?? whole
}

/** undefined when there is none. */
export function readStoredPreferences(json: unknown): NotificationPreferences | undefined {
  // Any object counts as a record, even `{}`, which gives the usual values. Undefined comes from
  // such answers as `[]` or a plain text.
  const record = recordIn(json)
  return record && readRecord(new JsonFields(record))
}

/**
 * Reads an empty record, so the usual values are kept in one place. The list of reminders is the
 * shared constant, not a copy.
 */
export const usualPreferences = (): NotificationPreferences => readRecord(new JsonFields({}))

export const readPreferences = (json: unknown): NotificationPreferences =>
  readStoredPreferences(json) ?? usualPreferences()

/**
 * Top-level fields that the record doesn't hold, such as `created_at`, are not sent. Missing quiet
 * hours go out as null, since undefined would vanish from the JSON and the server couldn't tell
 * that they are empty.
 */
export const preferencesJson = (of: NotificationPreferences): JsonObject => ({
  ...(of.id !== undefined && { id: of.id }),
  ...(of.tenantId !== undefined && { tenant_id: of.tenantId }),
  ...(of.userId !== undefined && { user_id: of.userId }),
  channels: Object.fromEntries(CHANNELS.map(([name, key]) => [key, of.channels[name]])),
  alert_types: of.alertTypes,
  categories: of.categories,
  reminders: of.reminders,
  minimum_severity: of.minimumSeverity,
  digest_mode: of.digestMode,
  digest_frequency: of.digestFrequency,
  quiet_hours_enabled: of.quietHoursEnabled,
  quiet_hours_start: of.quietHoursStart ?? null,
  quiet_hours_end: of.quietHoursEnd ?? null,
})
