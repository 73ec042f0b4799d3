import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'Manzoor karein',
  askApproval: 'Yeh parcha manzoor karein?',
  stockGoesDown: 'Manzoor karte hi stock ghat jaayega.',
  rowsNotReviewed: 'Kuchh panktiyan abhi dekhi nahi gayin — neeche dekhein',
  saleExceedsStock: 'Bikri stock se zyada hai — neeche laal panktiyan dekhein',
  fillStockFirst:
    'Baad mein aayi botlein stock mein na hon, to pehle unhein «Stock» mein darj karein. Nahi to yahin hamari team ko likhein.',
  couldNotApprove: 'Manzoori nahi ho paayi — dobara dekhein',
} satisfies SameAs<typeof en>
