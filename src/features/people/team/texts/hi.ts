/*
 * Hindi wording of the team texts, which satisfies checks against English while compiling.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'बिक्री का पर्चा भेजना, एक दुकान में काम',
  seesMoney: 'नकद, बैंक और ख़रीद',
  doesAll: 'मालिक जितना सब कुछ, टीम भी',
} satisfies SameAs<typeof en>
