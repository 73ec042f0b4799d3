/*
 * The Hindi texts for booking a purchase, checked against the type of the English ones. English is
 * imported as a type only, so this module doesn't load it at runtime.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The placeholders {shop} and {date} have to stay spelled as in English; only the words around
 * them are translated.
 */
export default {
  submitAgain: 'दोबारा भेजें: यह दो बार सेव नहीं होगा।',
  'purchase.receipt_unverified': 'पक्का नहीं कि यह ख़रीद सेव हुई: {shop} · {date}। दोबारा भेजने से पहले ख़रीद की सूची देख लें।',
  'purchase.checkpoint_failed': 'यह जाँच इस फ़ोन पर सेव नहीं हुई। इसे बंद न करें, दोबारा सेव करें। ख़रीद दोबारा न भेजें।',
  'purchase.check_history': 'ख़रीद की सूची देखें',
  'purchase.retry_checkpoint': 'दोबारा सेव करें',
  'purchase.vendor_missing': 'यह सप्लायर आपकी सूची में नहीं है',
  'purchase.create': 'जोड़ें',
  'purchase.create_vendor': 'नया सप्लायर जोड़ें',
  'purchase.vendor_name': 'नाम',
  'purchase.vendor_phone': 'फ़ोन नंबर',
  'purchase.vendor_address': 'पता',
  'purchase.save': 'सेव करें',
  'purchase.vendor_created': 'सप्लायर जुड़ गया',
  'purchase.vendor_linked': 'यह सप्लायर पहले से सूची में था, बिल उसी का माना गया',
  'purchase.save_failed': 'सेव नहीं हुआ',
} satisfies SameAs<typeof en>
