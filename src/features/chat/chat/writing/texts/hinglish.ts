import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  andMore: (names, count) => `${names} aur ${count} aur`,
  salesGroup: 'Dukaan ki bikri',
  dontReply: 'Is message ka jawab na dein',
  attach: 'Photo ya PDF jodein',
  file: 'PDF',
  ok: 'Theek hai',
  writeHere: 'Message likhein',
  draftNotKept: 'Phone mein ise sambhalkar rakhne ki jagah nahi hai. Nikalne se pehle thodi jagah bana lein.',
  'group.reply_send_failed':
    'Message bhejne ke liye rakha nahi ja saka. Aapka likha hua aur jiska jawab hai, dono yahin hain.',
} satisfies SameAs<typeof en>
