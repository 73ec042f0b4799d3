/*
 * Hindi in Latin letters, under the keys of `en.ts`, whose type is all that is imported.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The sentences follow the Hindi file closely, so a change of meaning there usually belongs here
 * too.
 */
export default {
  tagline: 'Dukaan ka poora hisaab, aapke phone par',
  storageBlocked: 'Brevanto is phone par kuchh save nahi kar pa raha',
  storageBlockedHint: 'Browser ki settings mein is page ke liye site data allow karein, phir dobara koshish karein.',
  insecureAddress: 'Brevanto sirf secure address par chalta hai. https:// se shuru hone wala address kholein.',
  browserTooOld: 'Yeh browser Brevanto ke liye bahut purana hai. Ise update karein, phir app dobara kholein.',
  phoneIsFull:
    'Phone bhar gaya hai. Thodi jagah khaali karein, nahi to agli baar app kholne par shayad phir se login karna pade.',
  broken: 'Brevanto ruk gaya. Ise dobara kholein.',
} satisfies SameAs<typeof en>
