/*
 * Hindi wording for giving and asking for cash; `satisfies` checks it against the type of the
 * English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'नकद दें या माँगें',
  handoverExplained: 'पहले नकद दें, फिर «सौंपें» दबाएँ। उसके बाद वह नकद उनके नाम रहेगा।',
  timeLeft: (time) => `समय बचा ${time}`,
  requestsDidNotLoad: 'माँगों की सूची नहीं खुली।',
  personGone: 'यह व्यक्ति अब टीम में नहीं है। किसी और को चुनें।',
} satisfies SameAs<typeof en>
