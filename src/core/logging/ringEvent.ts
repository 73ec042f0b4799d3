/*
 * Turns a log call into an event whose fields are cleaned and already JSON text, writes it as one
 * line and reads such lines back. Cleaning goes down through maps and lists: a hidden key loses
 * its whole value, and other texts lose tokens and phone numbers. It happens only on the way in;
 * reading back cleans nothing.
 */
import { isJsonObject } from '../json/JsonFields.ts'
import { PrivacyFilter } from './PrivacyFilter.ts'
import { hiddenIn } from './privateKeys.ts'

export type LogFields = Readonly<Record<string, unknown>>

/** `fields` is JSON already: the whole log is written often, each event is put into words once. */
export interface RingEvent {
  readonly ts: string
  readonly event: string
  readonly fields: string
}

const MOST_MEMBERS = 50
const LONGEST_TEXT = 500
const JWT = /\beyJ[A-Za-z0-9_-]{8,}\.[A-Za-z0-9_-]{8,}\.[A-Za-z0-9_-]{8,}\b/g
const PHONE = /(?<!\d)(?:\+?91[\s-]?)?[6-9]\d{9}(?!\d)/g

export const ringEvent = (ts: string, event: string, fields: LogFields): RingEvent => ({
  ts,
  event,
  fields: JSON.stringify(cleanFields(fields)),
})

/**
 * `fields` goes in without quotes because it is JSON text already. JSON escapes line breaks, so an
 * event stays on one line, which readRingEvents needs.
 */
export const ringLine = ({ ts, event, fields }: RingEvent): string =>
  `{"ts":${JSON.stringify(ts)},"event":${JSON.stringify(event)},"fields":${fields}}\n`

/** A damaged line costs only that line. */
export function readRingEvents(lines: string): RingEvent[] {
  return lines.split('\n').flatMap((line) => {
    try {
      const json: unknown = JSON.parse(line)
      if (!isJsonObject(json)) return []
      return [{ ts: String(json.ts), event: String(json.event), fields: JSON.stringify(json.fields ?? {}) }]
    } catch {
      return []
    }
  })
}

function cleanFields(fields: LogFields): Record<string, unknown> {
  // Judged anew for each nested map, since a code may be hidden only for the pending token beside
  // it.
  const isHidden = hiddenIn(fields)
  return Object.fromEntries(
    Object.entries(fields).map(([key, value]) => [key, isHidden(key) ? '[hidden]' : cleanValue(value)]),
  )
}

function cleanValue(value: unknown): unknown {
  if (value === undefined || value === null || typeof value === 'number' || typeof value === 'boolean') return value
  if (typeof value === 'string') return cleanText(value)
  if (typeof value !== 'object') return cleanText(String(value))
  // maps, headers and forms: as pairs in a list their keys would hide nothing
  if (Symbol.iterator in value && 'get' in value)
    return cleanFields(Object.fromEntries(value as Iterable<[string, unknown]>))
  if (Symbol.iterator in value) return [...(value as Iterable<unknown>)].slice(0, MOST_MEMBERS).map(cleanValue)
  const isPlain = Object.getPrototypeOf(value) === Object.prototype || Object.getPrototypeOf(value) === null
  return isPlain ? cleanFields(value as LogFields) : cleanText(String(value))
}

function cleanText(text: string): string {
  // Replaced before the cut: a token cut at 500 characters might no longer match and would stay in
  // part.
  const safe = PrivacyFilter.redact(text).replace(JWT, '[token]').replace(PHONE, '[phone]')
  return safe.length > LONGEST_TEXT ? `${safe.slice(0, LONGEST_TEXT)}…` : safe
}
