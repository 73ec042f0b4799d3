/*
 * English day and month names, whose inferred type is the shape the typed `dateTexts` area offers
 * to callers.
 */
import { plural } from '#l10n/texts.ts'

export default {
  // Days
  today: 'Today',
  yesterday: 'Yesterday',
  todayWithinSentence: 'today',
  yesterdayWithinSentence: 'yesterday',
  dayBeforeYesterday: 'Day before yesterday',
  dayBefore: 'Day before',
  todayAt: (time: string) => `Today ${time}`,
  yesterdayAt: (time: string) => `Yesterday ${time}`,
  // The forms are for many, one and none; relativeDayText comes here only from 2 on.
  daysAgo: (n: number) => plural(n, `${n} days ago`, '1 day ago', '0 days ago'),
  // The hour is written as given, so the caller must pass one that reads rightly before AM.
  morningHour: (h: number) => `${h} AM`,
  monday: 'Monday',
  tuesday: 'Tuesday',
  wednesday: 'Wednesday',
  thursday: 'Thursday',
  friday: 'Friday',
  saturday: 'Saturday',
  sunday: 'Sunday',

  // Months
  january: 'January',
  february: 'February',
  march: 'March',
  april: 'April',
  may: 'May',
  june: 'June',
  july: 'July',
  august: 'August',
  september: 'September',
  october: 'October',
  november: 'November',
  december: 'December',

  // Choosing a day
  changeDate: 'Change date',

  // Choosing a period
  lastSevenDays: 'Last 7 days',
  month: 'Month',
  year: 'Year',
  lastMonth: 'Last month',
  more: 'More',
}
