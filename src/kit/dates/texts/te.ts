/*
 * The Telugu wording for the date controls, tied to the English one by type alone.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * chooseDate and chooseDates are the titles DaySheet falls back on, for one day and for a range.
 */
export default {
  lastSevenDays: 'గత 7 రోజులు',
  lastMonth: 'గత నెల',
  custom: 'మీ తేదీలు',
  nextPeriod: 'తర్వాతి కాలం',
  previousPeriod: 'ముందు కాలం',
  chooseDate: 'తేదీ ఎంచుకోండి',
  chooseDates: 'తేదీలు ఎంచుకోండి',
  nextMonth: 'తర్వాతి నెల',
  previousMonth: 'ముందు నెల',
  nextDay: 'తర్వాతి రోజు',
  previousDay: 'ముందు రోజు',
  endBeforeStart: 'చివరి తేదీ మొదటి తేదీ కంటే ముందుంది',
  noFutureDates: 'రాబోయే తేదీలు ఎంచుకోలేరు',
  showSalesFor: 'ఎప్పటి అమ్మకాలు చూడాలి',
  // The period isn't translated here: '7 రోజులు' has to arrive in Telugu to match the sentence
  // around it.
  salesPeriod: (period) => `అమ్మకాల కాలవ్యవధి: ${period}. మార్చడానికి నొక్కండి`,
  sevenDays: '7 రోజులు',
  thisYear: 'ఈ సంవత్సరం',
  lastYear: 'గత సంవత్సరం',
  nextYear: 'తర్వాతి సంవత్సరం',
  previousYear: 'ముందు సంవత్సరం',
  otherMonthOrYear: 'వేరే నెల / సంవత్సరం',
  customRange: 'మీ తేదీలు',
  allHistory: 'మొదటి నుండి ఇప్పటివరకు',
  moreDateChoices: 'మరిన్ని తేదీ ఎంపికలు',
} satisfies SameAs<typeof en>
