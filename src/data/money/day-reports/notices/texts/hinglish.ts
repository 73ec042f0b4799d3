/*
 * Hinglish wording of the day-report notices, checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayReport: 'Din ka hisaab',
  // Counts sendings: version 3 reads as sent 3 times.
  sentVersion: (version) => `Bheja · ${version} baar`,
  replacedByVersion: (version) => `Naya hisaab bheja · kul ${version} baar`,
  reviewed: 'Din ka hisaab dekha gaya',
  seenByManager: 'Manager ne dekha',
  managerAsked: 'Manager ne sawaal poochha',
} satisfies SameAs<typeof en>
