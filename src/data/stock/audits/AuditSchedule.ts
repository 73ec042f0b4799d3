/*
 * Turns the server's record of a recurring audit into a typed schedule, and tells from its next
 * date whether it is late and how to word the wait. Whatever is missing gets a default, except the
 * next date, which stays undefined. The caller passes `now` in, so that label and lateness can be
 * judged at the same instant.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { type AuditType, oneOf, readAuditType } from './AuditSession.ts'
import type { olderAuditTexts } from './texts/index.ts'

const FREQUENCIES = ['daily', 'weekly', 'bi_weekly', 'monthly', 'quarterly'] as const
export type AuditFrequency = (typeof FREQUENCIES)[number]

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
  // Lower case first, because 'biweekly' is compared by hand below; an unknown word ends as
  // 'daily'.
  const frequency = s.text('frequency')?.toLowerCase()
  return {
    id: s.text('id') ?? '',
    shopId: s.text('shop_id') ?? '',
    shopName: s.text('shop_name') ?? '',
    type: readAuditType(s),
    frequency: frequency === 'biweekly' ? 'bi_weekly' : (oneOf(FREQUENCIES, frequency) ?? 'daily'),
    timeOfDay: s.text('time_of_day') ?? '18:00',
    isActive: s.flag('is_active') ?? true,
    nextScheduledAt: s.dateTime('next_scheduled_at'),
  }
}

/**
 * Due exactly now is not late yet, and `nextDueLabel` agrees: zero hours gives zero minutes, not
 * overdue.
 */
export const isOverdue = ({ nextScheduledAt }: Pick<AuditSchedule, 'nextScheduledAt'>, now: Date): boolean =>
  nextScheduledAt !== undefined && nextScheduledAt < now

export function nextDueLabel(
  t: TextsOf<typeof olderAuditTexts>,
  { nextScheduledAt }: Pick<AuditSchedule, 'nextScheduledAt'>,
  now: Date,
): string {
  if (!nextScheduledAt) return t.notScheduled
  // Stays a fraction and is rounded down only in the wording: 0.5 gives 30 minutes, 1.5 gives 1
  // hour, 49 gives 2 days.
  const hours = (nextScheduledAt.getTime() - now.getTime()) / HOUR_MS
  if (hours < 0) return t.overdue
  if (hours >= 24) return t.inDays(Math.floor(hours / 24))
  return hours < 1 ? t.inMinutes(Math.floor(hours * 60)) : t.inHours(Math.floor(hours))
}
