/*
 * Holds the same texts in Hindi written with Latin letters.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` makes a key that is missing here a type error, instead of a gap on the screen.
 */
export default {
  andMore: (names, count) => `${names} aur ${count} aur`,
  salesGroup: 'Dukaan ki bikri',
  dontReply: 'Is message ka jawab na dein',
  attach: 'Photo ya PDF jodein',
  file: 'PDF',
  ok: 'Theek hai',
  writeHere: 'Message likhein',
  draftNotKept:
    'Phone mein jagah nahi hai. Chat band karenge to aapka likha hua mit jaayega. Pehle phone mein thodi jagah banaayein.',
  'group.reply_send_failed': 'Message nahi gaya. Aapka likha hua yahin hai, phir se bhejein.',
} satisfies SameAs<typeof en>
