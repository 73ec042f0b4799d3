/*
 * Hindi texts of the media preview in Latin letters, checked by `satisfies` against the type of
 * the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  caption: 'Saath mein kuchh likhein',
  notTaken: 'Inhein bhejne ke liye rakha nahi ja saka. Phone mein thodi jagah banakar phir koshish karein.',
  'tray.pick_failed': 'Photo ya file nahi khuli. Phir se chunein.',
  addMore: 'Aur jodein',
  removeThis: 'Ise hataayein',
  checkBeforeSending: 'Bhejne se pehle dekh lein',
} satisfies SameAs<typeof en>
