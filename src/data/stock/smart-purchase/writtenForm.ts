import type { JsonObject } from '#core/json/JsonFields.ts'

/** Only the server knows them, or they are true only now. */
const NEVER = new Set([
  'needs_image',
  'photo_attached',
  'processing_details',
  'reconciliation',
  'is_success',
  'is_free',
])
const UNLESS_EMPTY = new Set([
  'cross_val_flags',
  'bill_value',
  'gate_pass_value',
  'detail',
  'reconciliation_flags',
  'orphan_gate_pass_rows',
  'user_leakage_qty',
  'user_short_received_qty',
  'confirmed_warnings',
  'promoted_gate_pass_brand',
])

/** The JSON of a purchase's records, as drafts keep them: each field under its name in lower case, with "_" between words. */
export const writtenForm = (record: object): JsonObject =>
  Object.fromEntries(
    Object.entries(record).flatMap(([field, value]) => {
      const key = keyOf(field)
      const written = write(value)
      const isLeftOut = written === undefined || NEVER.has(key) || (UNLESS_EMPTY.has(key) && isEmpty(written))
      return isLeftOut ? [] : [[key, written]]
    }),
  )

/** Asked for each field of hundreds of rows, whenever somebody types. */
const keys = new Map<string, string>()
function keyOf(field: string): string {
  const key = keys.get(field) ?? field.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)
  keys.set(field, key)
  return key
}

function write(value: unknown): unknown {
  if (value instanceof Set) return [...value]
  if (Array.isArray(value)) return value.map(write)
  return typeof value === 'object' && value !== null ? writtenForm(value) : value
}

const isEmpty = (value: unknown) => !value || (Array.isArray(value) && value.length === 0)
