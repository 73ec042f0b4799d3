/*
 * Hindi words for bank deposits; `satisfies` checks them against the English keys and gives
 * `amount` its type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  slipNumber: 'पर्ची नंबर',
  note: 'ख़ास बात',
  cannotSee: 'आपको बैंक जमा देखने की इजाज़त नहीं है — मालिक से कहिए',
  slipNotLoaded: 'पर्ची की फ़ोटो नहीं खुली',
  sent: (amount) => `${amount} के जमा की जानकारी भेज दी। अब मैनेजर मंज़ूर करेंगे।`,
} satisfies SameAs<typeof en>
