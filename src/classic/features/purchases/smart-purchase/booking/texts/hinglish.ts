/*
 * The same booking texts in Hindi written with Latin letters, checked against the type of the
 * English ones, which are not loaded at runtime.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * A change of meaning in the Hindi texts usually belongs here too. The placeholders {shop} and
 * {date} stay as they are, since a type check on keys doesn't look inside the strings.
 */
export default {
  submitAgain: 'Dobara bhejein: yeh do baar save nahi hoga.',
  'purchase.receipt_unverified':
    'Pakka nahi ki yeh kharid save hui: {shop} · {date}. Dobara bhejne se pehle kharid ki suchi dekh lein.',
  'purchase.checkpoint_failed':
    'Yeh jaanch is phone par save nahi hui. Ise band na karein, dobara save karein. Kharid dobara na bhejein.',
  'purchase.check_history': 'Kharid ki suchi dekhein',
  'purchase.retry_checkpoint': 'Dobara save karein',
  'purchase.vendor_missing': 'Yeh supplier aapki suchi mein nahi hai',
  'purchase.create': 'Jodein',
  'purchase.create_vendor': 'Naya supplier jodein',
  'purchase.vendor_name': 'Naam',
  'purchase.vendor_phone': 'Phone number',
  'purchase.vendor_address': 'Pata',
  'purchase.save': 'Save karein',
  'purchase.vendor_created': 'Supplier jud gaya',
  'purchase.vendor_linked': 'Yeh supplier pehle se suchi mein tha, bill usi ka maana gaya',
  'purchase.save_failed': 'Save nahi hua',
} satisfies SameAs<typeof en>
