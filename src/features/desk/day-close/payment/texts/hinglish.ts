/*
 * Holds the wording for a sale's payment and its report in Hindi written with Latin letters,
 * checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The review page looks up ready, enrolled and settled by the stage itself, so these keys must
 * match the stage names. The warning says that the accounts are still open and get closed
 * separately.
 */
export default {
  title: 'Is bikri ke paison ka hisaab karein',
  load: 'Paison ka hisaab kholein',
  enroll: 'Yeh bikri paison ke hisaab mein lein',
  settle: 'Is bikri ke paise darj karein',
  warning:
    'Paison ka hisaab abhi band nahi hua. Nakad, UPI aur kharch ki jaanch alag se hoti hai, aur hisaab bhi alag se band hota hai.',
  settled: 'Bikri ke paise darj ho gaye. Ab raat ka form jaanchein aur paison ka hisaab alag se band karein.',
  retry: 'Save kiya hua wahi kadam phir bhejein',
  confirm: 'Paison ke hisaab ka yeh kadam pakka karein',
  ready: 'Paison ke hisaab mein lene ke liye taiyaar',
  enrolled: 'Bikri hisaab mein aa gayi; uske paise darj karna baaki hai',
  closeTitle: 'Is bikri ke paison ka hisaab',
  closeReport: 'Paison ke hisaab ki PDF dekhein',
  closeClosed: 'Paison ke hisaab ki report save ho gayi',
  closeFinanceReport: 'Paison ke hisaab ki alag report banaayein',
  ok: 'Theek hai',
  takenOver: 'Is bikri ke paise hisaab mein aayenge.',
  booked: 'Nakad kitaab mein darj hoga.',
} satisfies SameAs<typeof en>
