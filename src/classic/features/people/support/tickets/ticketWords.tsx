import { formatAge } from '#classic/core/time/elapsed.ts'
import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import { Tag } from '#kit/controls/Tag.tsx'

const TONES: Readonly<Record<string, string>> = {
  open: '#ff9500',
  pending: '#ff9500',
  in_progress: '#5ac8fa',
  answered: '#5ac8fa',
  resolved: '#34c759',
  closed: '#34c759',
}

export function TicketStatus({ status }: { status: string }) {
  const tone = TONES[status.toLowerCase()] ?? 'var(--ink-soft)'
  return <Tag label={status.replaceAll('_', ' ').toUpperCase()} ink={smallInkOf(tone)} fill={fillOf(tone)} />
}

export const CATEGORIES = [
  { value: 'app_issue', label: 'App issue' },
  { value: 'data_issue', label: 'Data issue' },
  { value: 'billing', label: 'Billing' },
  { value: 'how_to', label: 'How to' },
  { value: 'other', label: 'Other' },
]

export const categoryLabel = (category: string): string =>
  CATEGORIES.find(({ value }) => value === category)?.label ?? category

/** '' for a time that nobody has told. */
export const ageOf = (time: Date | undefined, now: Date): string =>
  time ? formatAge(time, 'short', { now, justNow: 'just now', older: { date: 'd/M/yyyy' } }) : ''
