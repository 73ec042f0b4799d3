import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'dq.review.row': 'दिन के हिसाब में {amt} पढ़ा',
  'dq.review.row.no_amount': 'दिन का हिसाब आया, रकम नहीं पढ़ी गई',
  'dq.review.sub': 'अभी जाँचा नहीं · {d} दिन',
  'dq.review.sub.open': 'अभी जाँचा नहीं · {d} दिन · {n} सवाल बाक़ी',
  'dq.review.sub.day': 'अभी जाँचा नहीं · 1 दिन',
  'dq.review.sub.day_open': 'अभी जाँचा नहीं · 1 दिन · {n} सवाल बाक़ी',
  'dq.review.kul': 'दिन के हिसाब में पढ़ा (जाँचा नहीं, बिक्री में दर्ज नहीं)',
} satisfies SameAs<typeof en>
