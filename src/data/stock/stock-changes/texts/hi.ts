/*
 * Hindi wording, checked by satisfies against the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  countShelf: (now, before) => `किताब में अब: ${now}, पहले: ${before}। बोतलें गिन लें: गिनती ${now} हो, तो यह दर्ज है।`,
} satisfies SameAs<typeof en>
