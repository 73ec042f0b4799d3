/*
 * Hindi wordings for unchecked Day Summaries, tied by `satisfies` to the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The one-day texts have the 1 written in, so they take no {d}.
 */
export default {
  'dq.review.row': 'दिन के हिसाब में {amt} पढ़ा',
  'dq.review.row.no_amount': 'दिन का हिसाब आया, रकम नहीं पढ़ी गई',
  'dq.review.sub': 'जाँचना बाक़ी: {d} दिन का हिसाब',
  'dq.review.sub.open': 'जाँचना बाक़ी: {d} दिन का हिसाब · {n} सवाल बाक़ी',
  'dq.review.sub.day': 'जाँचना बाक़ी: 1 दिन का हिसाब',
  'dq.review.sub.day_open': 'जाँचना बाक़ी: 1 दिन का हिसाब · {n} सवाल बाक़ी',
  'dq.review.kul': 'दिन के हिसाब में पढ़ा (जाँचा नहीं, बिक्री में दर्ज नहीं)',
} satisfies SameAs<typeof en>
