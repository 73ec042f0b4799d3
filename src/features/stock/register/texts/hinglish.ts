/*
 * Holds the register texts in Hindi written with Latin letters. SameAs checks them against the
 * English ones, which also gives set in setMissing its type without an annotation.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addBoth: 'Aaj ke register ki photo jodein: beer ke panne aur baaki panne.',
  addPages: 'Pannon ki photo jodein.',
  whichPages: 'Photo mein kaun-se panne hain? Ek par dabaayein.',
  setMissing: (set) => `«${set}» ke panne abhi baaki hain. Unke saath hi register bheja ja sakta hai.`,
  alreadySent: 'Pehle bheje gaye',
  pagesNotSent: 'Kuchh panne nahi gaye. Internet dekhein aur phir bhejein. Kuchh bhi do baar nahi jaayega.',
  notPicked: 'Photo nahi khuli. Phir se chunein.',
} satisfies SameAs<typeof en>
