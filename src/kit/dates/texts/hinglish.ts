/*
 * The same controls in Hindi written with Latin letters. The check against English happens at
 * compile time and leaves the object as it is.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * DaySheet gives previousMonth to its back arrow, which steps from the month on show; lastMonth is
 * worded differently from it.
 */
export default {
  lastSevenDays: 'Pichhle 7 din',
  lastMonth: 'Pichhla mahina',
  custom: 'Apni taareekhein',
  nextPeriod: 'Agla samay',
  previousPeriod: 'Pichhla samay',
  chooseDate: 'Taareekh chunein',
  chooseDates: 'Taareekhein chunein',
  nextMonth: 'Agla mahina',
  previousMonth: 'Isse pehle ka mahina',
  nextDay: 'Agla din',
  previousDay: 'Pichhla din',
  endBeforeStart: 'Aakhri taareekh pehli taareekh se pehle hai',
  noFutureDates: 'Aane wali taareekh nahi chun sakte',
  showSalesFor: 'Kab ki bikri dekhein',
  // '7 din' gives “Bikri ki avadhi: 7 din.” and then the hint.
  salesPeriod: (period) => `Bikri ki avadhi: ${period}. Badalne ke liye dabaayein`,
  sevenDays: '7 din',
  thisYear: 'Is saal',
  lastYear: 'Pichhle saal',
  nextYear: 'Agla saal',
  previousYear: 'Isse pehle ka saal',
  otherMonthOrYear: 'Doosra mahina / saal',
  customRange: 'Apni taareekhein',
  allHistory: 'Shuru se ab tak',
  moreDateChoices: 'Taareekh ke aur vikalp',
} satisfies SameAs<typeof en>
