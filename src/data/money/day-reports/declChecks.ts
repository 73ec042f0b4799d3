import type { JsonObject } from '#core/json/JsonFields.ts'
import { readIsoDay } from '#core/time/businessDay.ts'

/** How a day's report compares with the sale sheets. */
export type DeclMilan = 'pending' | 'match' | 'totalOnly' | 'mismatch'
/** What a manager has said to the report. */
export type DeclReview = 'submitted' | 'acknowledged' | 'questioned'

/** The ways of digital payment, in the order in which they stand everywhere. */
export const DIGITAL_PROVIDERS = ['upi', 'paytm', 'phonepe', 'gpay', 'card', 'other'] as const
export type DigitalProvider = (typeof DIGITAL_PROVIDERS)[number]

export const isDigitalProvider = (value: unknown): value is DigitalProvider =>
  DIGITAL_PROVIDERS.some((one) => one === value)

const MOST_PAISE = 1e15

const STATES: Readonly<Record<string, { readonly milan: DeclMilan; readonly scope?: string }>> = {
  pending: { milan: 'pending' },
  match: { milan: 'match', scope: 'total_and_split' },
  total_match_split_unavailable: { milan: 'totalOnly', scope: 'total_only' },
  mismatch: { milan: 'mismatch' },
}

/** undefined when the answer contradicts itself about what it has compared. */
export function readMilan(status: unknown, scope: unknown): DeclMilan | undefined {
  const state = typeof status === 'string' && Object.hasOwn(STATES, status) ? STATES[status] : undefined
  const isAbsent = scope === undefined || scope === null
  return state && (isAbsent || scope === state.scope) ? state.milan : undefined
}

export const readDeclReview = (state: unknown): DeclReview | undefined =>
  state === 'submitted' || state === 'acknowledged' || state === 'questioned' ? state : undefined

export const isPaise = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MOST_PAISE

/** An amount that may be below zero. */
export const isSignedPaise = (value: unknown): value is number =>
  Number.isInteger(value) && Math.abs(value as number) <= MOST_PAISE

export const isAbsentOr = (value: unknown, check: (value: unknown) => boolean): boolean =>
  value === undefined || value === null || check(value)

export const isExactDay = (value: unknown): value is string => value !== undefined && readIsoDay(value) === value

/** An empty text counts as missing. */
export const filledText = (value: unknown): string | undefined => (typeof value === 'string' && value) || undefined

export const isVersion = (value: unknown): value is number => Number.isInteger(value) && (value as number) > 0

/** A day's report never books anything. A record that claims to have done so is none, and isn't shown. */
export const hasNoFinancialEffect = (record: JsonObject): boolean =>
  !('financial_effect' in record) || record.financial_effect === 'none'
