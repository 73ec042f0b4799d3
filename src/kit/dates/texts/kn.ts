/*
 * The Kannada wording for the date controls, plain strings except for one sentence that is built
 * around a period.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * custom and customRange read the same here but are separate keys, so a new wording has to go into
 * both.
 */
export default {
  lastSevenDays: 'ಕಳೆದ 7 ದಿನ',
  lastMonth: 'ಕಳೆದ ತಿಂಗಳು',
  custom: 'ನಿಮ್ಮ ದಿನಾಂಕಗಳು',
  nextPeriod: 'ಮುಂದಿನ ಅವಧಿ',
  previousPeriod: 'ಹಿಂದಿನ ಅವಧಿ',
  chooseDate: 'ದಿನಾಂಕ ಆರಿಸಿ',
  chooseDates: 'ದಿನಾಂಕಗಳನ್ನು ಆರಿಸಿ',
  nextMonth: 'ಮುಂದಿನ ತಿಂಗಳು',
  previousMonth: 'ಹಿಂದಿನ ತಿಂಗಳು',
  nextDay: 'ಮುಂದಿನ ದಿನ',
  previousDay: 'ಹಿಂದಿನ ದಿನ',
  endBeforeStart: 'ಕೊನೆಯ ದಿನಾಂಕ ಮೊದಲ ದಿನಾಂಕಕ್ಕಿಂತ ಹಿಂದಿದೆ',
  noFutureDates: 'ಮುಂದಿನ ದಿನಾಂಕ ಆರಿಸಲಾಗದು',
  showSalesFor: 'ಯಾವಾಗಿನ ಮಾರಾಟ ನೋಡಬೇಕು',
  // Puts the period in as it comes: '7 ದಿನ' stands between the colon and the full stop.
  salesPeriod: (period) => `ಮಾರಾಟದ ಅವಧಿ: ${period}. ಬದಲಿಸಲು ಒತ್ತಿ`,
  sevenDays: '7 ದಿನ',
  thisYear: 'ಈ ವರ್ಷ',
  lastYear: 'ಕಳೆದ ವರ್ಷ',
  nextYear: 'ಮುಂದಿನ ವರ್ಷ',
  previousYear: 'ಹಿಂದಿನ ವರ್ಷ',
  otherMonthOrYear: 'ಬೇರೆ ತಿಂಗಳು / ವರ್ಷ',
  customRange: 'ನಿಮ್ಮ ದಿನಾಂಕಗಳು',
  allHistory: 'ಆರಂಭದಿಂದ ಇಲ್ಲಿಯವರೆಗೆ',
  moreDateChoices: 'ಇನ್ನಷ್ಟು ದಿನಾಂಕ ಆಯ್ಕೆಗಳು',
} satisfies SameAs<typeof en>
