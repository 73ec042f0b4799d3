/*
 * The same sentences in Hindi written with Latin letters; the check against the English object
 * makes a sentence that is missing here a compile error, and also types the unannotated `button`
 * and `time`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'Nakad dein ya maangein',
  handoverExplained: (button) => `Pehle nakad dein, phir «${button}» dabaayein. Uske baad woh nakad unke naam rahega.`,
  nobodyAsks: (button) =>
    `Abhi aapse kisi ne nakad nahi maanga hai. Jo aapse nakad lenge, woh pehle apne phone par «${button}» dabaayein.`,
  timeLeft: (time) => `Samay bacha ${time}`,
  requestsDidNotLoad: 'Nakad maangne walon ki suchi nahi khuli.',
  requestSent: 'Maang bhej di — maante hi nakad aapke paas',
  personGone: 'Yeh ab team mein nahi hain. Kisi aur ko chunein.',
} satisfies SameAs<typeof en>
