/*
 * The failure sentences in Hindi with Latin letters, which `failureText` picks by key once it has
 * recognised a message. The server's own reasons don't pass through here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `satisfies` checks the keys against the English texts without widening the type, so a key
 * missing here is found when types are checked.
 */
export default {
  offline: 'Internet nahi mil raha. Network dekhkar phir koshish karein.',
  timeout: 'Bahut der tak jawab nahi aaya. Phir koshish karein.',
  busy: 'Server abhi kaam nahi kar raha. Thodi der mein phir koshish karein.',
  tooMany: 'Bahut baar koshish ho chuki hai. Thoda rukkar phir karein.',
  logInAgain: 'Login ka samay khatam ho gaya. Phir se login karein.',
  notAllowed: 'Aapko iski ijaazat nahi hai.',
  notAvailable: 'Yeh abhi nahi ho sakta. Thodi der baad phir koshish karein.',
  wrongInput: 'Kuchh galat likha hai. Dekhkar phir koshish karein.',
  photosTooLarge: 'Photos bahut badi hain. Har photo 10 MB se chhoti rakhein.',
  readingGone: 'In pannon ka nateeja server par nahi hai. Photos dobara bhejein.',
  other: 'Kuchh gadbad hui. Phir koshish karein.',
} satisfies SameAs<typeof en>
