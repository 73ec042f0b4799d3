/*
 * Turns the status, category and time of a ticket into what the user sees. Status and category
 * come as plain strings, so each lookup has a fallback for a value it doesn't know. CATEGORIES is
 * also the choice offered in a new ticket.
 */
import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supportTexts } from '../texts/index.ts'

/**
 * The keys are in lower case, as the status is lowered before the lookup.
 */
const TONES: Readonly<Record<string, string>> = {
  open: 'var(--orange)',
  pending: 'var(--orange)',
  in_progress: 'var(--accent)',
  answered: 'var(--accent)',
  resolved: 'var(--green)',
  closed: 'var(--green)',
}

export function TicketStatus({ status }: { status: string }) {
  const t = useTexts(supportTexts)
  // The cast admits that a text may be missing. A status 'on_hold' without one is shown as 'ON
  // HOLD', in the soft ink, as TONES doesn't have it either.
  const said = t[`ticket_${status.toLowerCase()}` as keyof Texts] as string | undefined
  const tone = TONES[status.toLowerCase()] ?? 'var(--ink-soft)'
  return <Tag label={said ?? status.replaceAll('_', ' ').toUpperCase()} ink={smallInkOf(tone)} fill={fillOf(tone)} />
}

type Texts = TextsOf<typeof supportTexts>

export const CATEGORIES = ['app_issue', 'data_issue', 'billing', 'how_to', 'other'] as const

export function categoryLabel(t: Texts, category: string): string {
  // `find` gives back the narrowed value, which can serve as a key of `t`.
  const known = CATEGORIES.find((one) => one === category)
  return known ? t[known] : category
}

/** '' for a time that nobody has told. */
export function useAgeOf(): (time: Date | undefined, now: Date) => string {
  const { age } = useDates()
  const { justNowWithinSentence: justNow } = useTexts(olderTexts)
  return (time, now) => (time ? age(time, 'short', { now, justNow, older: { date: 'd/M/yyyy' } }) : '')
}
