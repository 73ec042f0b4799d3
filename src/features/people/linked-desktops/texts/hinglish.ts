import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Desktop jodein',
  scan: 'QR scan karein',
  how: (address) => `Computer par ${address} kholein — wahan dikhe QR ko scan karein.`,
  ask: 'Is computer par login karein?',
  yes: 'Haan, login karein',
  no: 'Nahi',
  done: 'Desktop jud gaya',
  list: 'Jude hue Desktop',
  none: 'Koi Desktop nahi juda',
  remove: 'Hataayein',
  removed: 'Desktop hata diya',
  since: 'Juda',
  expired: 'QR purana ho gaya — computer par naya QR aayega, phir scan karein',
  used: 'Yeh QR pehle hi use ho gaya',
  phone: 'Yeh phone ke app se hi hoga',
  failed: 'Nahi ho paaya — phir koshish karein',
  notqr: 'Yeh Brevanto ka QR nahi hai',
  removeAsk: 'Is Desktop ko hataayein? Wahan turant logout ho jaayega.',
  noCamera: 'Camera nahi khula. Browser ki setting mein is site ko camera ki ijaazat dein, phir dobara aayein.',
} satisfies SameAs<typeof en>
