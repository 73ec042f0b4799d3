/*
 * Reads audit schedules from the server's JSON and words when the next audit is due. The reader
 * fills gaps with defaults, so apart from the next date no field is ever undefined. Both due
 * functions take `now` from the caller and agree on what is overdue.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { type AuditType, oneOf, readAuditType } from './AuditSession.ts'

export const FREQUENCIES = {
  daily: 'Daily',
  weekly: 'Weekly',
  bi_weekly: 'Bi-Weekly',
  monthly: 'Monthly',
  quarterly: 'Quarterly',
} as const
export type AuditFrequency = keyof typeof FREQUENCIES

/** An audit that comes again and again. */
export interface AuditSchedule {
  readonly id: string
  readonly shopId: string
  readonly shopName: string
  readonly type: AuditType
  readonly frequency: AuditFrequency
  /** "18:00" */
  readonly timeOfDay: string
  readonly isActive: boolean
  readonly nextScheduledAt: Date | undefined
}

const HOUR_MS = 3_600_000

export function readAuditSchedule(s: JsonFields): AuditSchedule {
  // Compared in small letters. "BiWeekly" becomes `bi_weekly`, while an unknown or missing
  // frequency becomes `daily`.
  const frequency = s.text('frequency')?.toLowerCase()
  return {
    id: s.text('id') ?? '',
    shopId: s.text('shop_id') ?? '',
    shopName: s.text('shop_name') ?? '',
    type: readAuditType(s),
    frequency:
      frequency === 'biweekly'
        ? 'bi_weekly'
        : (oneOf(Object.keys(FREQUENCIES) as AuditFrequency[], frequency) ?? 'daily'),
    timeOfDay: s.text('time_of_day') ?? '18:00',
    isActive: s.flag('is_active') ?? true,
    nextScheduledAt: s.dateTime('next_scheduled_at'),
  }
}

/**
 * A schedule without a date is never overdue, and one due at this very moment isn't yet.
 */
export const isOverdue = ({ nextScheduledAt }: Pick<AuditSchedule, 'nextScheduledAt'>, now: Date): boolean =>
  nextScheduledAt !== undefined && nextScheduledAt < now

export function nextDueLabel({ nextScheduledAt }: Pick<AuditSchedule, 'nextScheduledAt'>, now: Date): string {
  if (!nextScheduledAt) return 'Not scheduled'
  // Parts of a unit are dropped, not rounded: 50 hours give "In 2 days", 5.9 hours "In 5 hours"
  // and half an hour "In 30 minutes".
  const hours = (nextScheduledAt.getTime() - now.getTime()) / HOUR_MS
  if (hours < 0) return 'Overdue'
  if (hours >= 24) return `In ${Math.floor(hours / 24)} days`
  return hours < 1 ? `In ${Math.floor(hours * 60)} minutes` : `In ${Math.floor(hours)} hours`
}
