/*
 * Hindi wording in Latin letters for linking computers, held to the English table's type; it says
 * "computer" where the Hindi table says "Desktop".
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Computer jodein',
  scan: 'QR scan karein',
  // The address comes ready to show, as host and path, and may stand wherever the sentence needs
  // it.
  how: (address) => `Computer par ${address} kholein — wahan dikhe QR ko scan karein.`,
  ask: 'Is computer par login karein?',
  yes: 'Haan, login karein',
  no: 'Nahi',
  done: 'Computer jud gaya',
  list: 'Jude hue computer',
  none: 'Koi computer nahi juda',
  remove: 'Hataayein',
  removed: 'Computer hata diya',
  since: 'Juda',
  expired: 'QR purana ho gaya — computer par naya QR aayega, phir scan karein',
  used: 'Yeh QR pehle hi use ho gaya',
  phone: 'Yeh phone ke app se hi hoga',
  failed: 'Nahi ho paaya — phir koshish karein',
  notqr: 'Yeh Brevanto ka QR nahi hai',
  removeAsk: 'Is computer ko hataayein? Wahan turant log out ho jaayega.',
  noCamera: 'Camera nahi khula. Browser ki setting mein is site ko camera ki ijaazat dein, phir dobara aayein.',
} satisfies SameAs<typeof en>
