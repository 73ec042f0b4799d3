/*
 * Hindi in Latin letters, checked against en.ts like the others, so a new key there needs its line
 * here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'Yeh page nahi khul saka',
  notOpenedHint: 'Apna internet dekhein aur phir koshish karein.',
  fault: 'Is page par kuchh gadbad ho gayi',
  leave: 'Is page se jaayein?',
  notSaved: 'Yahan jo likha hai, woh abhi save nahi hua hai.',
  goOn: 'Yahan se jaayein',
  stay: 'Yahin rahein',
} satisfies SameAs<typeof en>
