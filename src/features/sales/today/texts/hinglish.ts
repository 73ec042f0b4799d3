import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'dq.review.row': 'Din ke hisaab mein {amt} padha',
  'dq.review.row.no_amount': 'Din ka hisaab aaya, rakam nahi padhi gayi',
  'dq.review.sub': 'Abhi jaancha nahi · {d} din',
  'dq.review.sub.open': 'Abhi jaancha nahi · {d} din · {n} sawaal baaki',
  'dq.review.sub.day': 'Abhi jaancha nahi · 1 din',
  'dq.review.sub.day_open': 'Abhi jaancha nahi · 1 din · {n} sawaal baaki',
  'dq.review.kul': 'Din ke hisaab mein padha (jaancha nahi, bikri mein darj nahi)',
} satisfies SameAs<typeof en>
