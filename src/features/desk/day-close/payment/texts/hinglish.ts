import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Isi sale ka finance aage badhayein',
  load: 'Save kiya hua finance step kholein',
  enroll: 'Yeh sale finance mein lein',
  settle: 'Is sale ka payment darj karein',
  warning:
    'Finance band nahi hua. Cash, UPI aur kharch ki jaanch alag se hoti hai, aur finance bhi alag se band hota hai.',
  settled: 'Payment darj ho gaya. Ab raat ka form jaanchein aur finance alag se band karein.',
  retry: 'Save kiya hua wahi finance step phir bhejein',
  confirm: 'Is finance step ki pushti karein',
  ready: 'Finance mein lene ke liye taiyaar',
  enrolled: 'Sale finance mein aa gayi; payment darj karna baaki hai',
  closeTitle: 'Saheji sale ka finance',
  closeReport: 'Finance PDF dekhein',
  closeClosed: 'Finance report saheji gayi',
  closeFinanceReport: 'Alag finance report banayein',
  ok: 'Theek hai',
  takenOver: 'Is bikri ka payment hisaab mein aayega.',
  booked: 'Nakad kitaab mein darj hoga.',
} satisfies SameAs<typeof en>
