import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'Manzoor karein',
  askApproval: 'Yeh parcha manzoor karein?',
  stockGoesDown: 'Manzoor karte hi stock ghat jaayega.',
  rowsNotReviewed: 'Kuchh panktiyan abhi dekhi nahi gayin — neeche dekhein',
  saleExceedsStock: 'Bikri stock se zyada hai — neeche laal panktiyan dekhein',
  correctOrFill: (received) =>
    `Ginti sudhaarein. Baad mein aayi botalein stock mein na hon, to pehle unhein «${received}» mein darj karein.`,
  couldNotApprove: 'Manzoori nahi ho paayi — dobara dekhein',
} satisfies SameAs<typeof en>
