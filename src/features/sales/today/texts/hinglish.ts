/*
 * Hindi in Latin letters for the unchecked Day Summaries, held to the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * {amt}, {d} and {n} are filled in later and must stay spelled as in English.
 */
export default {
  'dq.review.row': 'Din ke hisaab mein {amt} padha',
  'dq.review.row.no_amount': 'Din ka hisaab aaya, rakam nahi padhi gayi',
  'dq.review.sub': 'Jaanchna baaki: {d} din ka hisaab',
  'dq.review.sub.open': 'Jaanchna baaki: {d} din ka hisaab · {n} sawaal baaki',
  'dq.review.sub.day': 'Jaanchna baaki: 1 din ka hisaab',
  'dq.review.sub.day_open': 'Jaanchna baaki: 1 din ka hisaab · {n} sawaal baaki',
  'dq.review.kul': 'Din ke hisaab mein padha (jaancha nahi, bikri mein darj nahi)',
} satisfies SameAs<typeof en>
