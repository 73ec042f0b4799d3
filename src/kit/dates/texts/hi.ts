/*
 * The Hindi wording for the date controls. English is imported only as a type, so its texts don't
 * come along at runtime.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  lastSevenDays: 'पिछले 7 दिन',
  lastMonth: 'पिछला महीना',
  custom: 'अपनी तारीख़ें',
  nextPeriod: 'अगला समय',
  previousPeriod: 'पिछला समय',
  chooseDate: 'तारीख़ चुनें',
  chooseDates: 'तारीख़ें चुनें',
  nextMonth: 'अगला महीना',
  previousMonth: 'इससे पहले का महीना',
  nextDay: 'अगला दिन',
  previousDay: 'पिछला दिन',
  endBeforeStart: 'आख़िरी तारीख़ पहली तारीख़ से पहले है',
  noFutureDates: 'आने वाली तारीख़ नहीं चुन सकते',
  showSalesFor: 'कब की बिक्री देखें',
  // The period goes in unchanged, so it has to be in Hindi already: '7 दिन' gives “बिक्री की अवधि:
  // 7 दिन।” and then the hint to press.
  salesPeriod: (period) => `बिक्री की अवधि: ${period}। बदलने के लिए दबाएँ`,
  sevenDays: '7 दिन',
  thisYear: 'इस साल',
  lastYear: 'पिछले साल',
  nextYear: 'अगला साल',
  previousYear: 'इससे पहले का साल',
  otherMonthOrYear: 'दूसरा महीना / साल',
  customRange: 'अपनी तारीख़ें',
  allHistory: 'शुरू से अब तक',
  moreDateChoices: 'तारीख़ के और विकल्प',
} satisfies SameAs<typeof en>
