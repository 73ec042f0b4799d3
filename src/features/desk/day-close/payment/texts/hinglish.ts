import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Isi sale ka finance aage badhayein',
  load: 'Paison ka hisaab kholein',
  enroll: 'Yeh bikri paison ke hisaab mein lein',
  settle: 'Is bikri ke paise darj karein',
  warning:
    'Paison ka hisaab abhi band nahi hua. Nakad, UPI aur kharch ki jaanch alag se hoti hai, aur hisaab bhi alag se band hota hai.',
  settled: 'Bikri ke paise darj ho gaye. Ab raat ka form jaanchein aur paison ka hisaab alag se band karein.',
  retry: 'Save kiya hua wahi kadam phir bhejein',
  confirm: 'Is finance step ki pushti karein',
  ready: 'Paison ke hisaab mein lene ke liye taiyaar',
  enrolled: 'Bikri hisaab mein aa gayi; uske paise darj karna baaki hai',
  closeTitle: 'Saheji sale ka finance',
  closeReport: 'Finance PDF dekhein',
  closeClosed: 'Finance report saheji gayi',
  closeFinanceReport: 'Alag finance report banayein',
  ok: 'Theek hai',
  takenOver: 'Is bikri ke paise hisaab mein aayenge.',
  booked: 'Nakad kitaab mein darj hoga.',
} satisfies SameAs<typeof en>
