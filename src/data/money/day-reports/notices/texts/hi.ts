/*
 * Hindi wording of the day-report notices, checked against the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  dayReport: 'दिन का हिसाब',
  // Counts sendings: version 3 reads as sent 3 times.
  sentVersion: (version) => `भेजा · ${version} बार`,
  replacedByVersion: (version) => `नया हिसाब भेजा · कुल ${version} बार`,
  reviewed: 'दिन का हिसाब देखा गया',
  seenByManager: 'मैनेजर ने देखा',
  managerAsked: 'मैनेजर ने सवाल पूछा',
} satisfies SameAs<typeof en>
