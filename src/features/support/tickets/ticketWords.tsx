/*
 * Words and colours for a support ticket: its status as a tag, its age as a short text.
 */
import { formatAge } from '#core/time/elapsed.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { fillOf, inkOf } from '#kit/theme/tones.ts'

/**
 * Keys are in small letters, as TicketStatus looks them up.
 */
const TONES: Readonly<Record<string, string>> = {
  open: '#ff9500',
  pending: '#ff9500',
  in_progress: '#5ac8fa',
  answered: '#5ac8fa',
  resolved: '#34c759',
  closed: '#34c759',
}

export function TicketStatus({ status }: { status: string }) {
  // "In_Progress" finds in_progress and is shown as "IN PROGRESS". A status that isn't listed
  // keeps its own words in the soft ink.
  const tone = TONES[status.toLowerCase()] ?? 'var(--ink-soft)'
  return <Tag label={status.replaceAll('_', ' ').toUpperCase()} ink={inkOf(tone)} fill={fillOf(tone)} />
}

/** '' for a time that nobody has told. */
export const ageOf = (time: Date | undefined, now: Date): string =>
  time ? formatAge(time, 'short', { now, justNow: 'just now', older: { date: 'd/M/yyyy' } }) : ''
