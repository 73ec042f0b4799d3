/*
 * The Hindi sentences for handing cash over; `satisfies` checks them against the English object at
 * compile time and gives `button` and `time` their types, so neither is annotated here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  giveOrAsk: 'नकद दें या माँगें',
  handoverExplained: (button) => `पहले नकद दें, फिर «${button}» दबाएँ। उसके बाद वह नकद उनके नाम रहेगा।`,
  nobodyAsks: (button) => `अभी आपसे किसी ने नकद नहीं माँगा है। जो आपसे नकद लेंगे, वे पहले अपने फ़ोन पर «${button}» दबाएँ।`,
  timeLeft: (time) => `समय बचा ${time}`,
  requestsDidNotLoad: 'नकद माँगने वालों की सूची नहीं खुली।',
  requestSent: 'माँग भेज दी — नकद सौंपते ही वह आपके पास आ जाएगा',
  personGone: 'ये अब टीम में नहीं हैं। किसी और को चुनें।',
} satisfies SameAs<typeof en>
