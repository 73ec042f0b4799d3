/*
 * Telugu wording; a mismatch with the English type fails the type check.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  countShelf: (now, before) => `పుస్తకంలో ఇప్పుడు: ${now}, ముందు: ${before}. బాటిళ్లు లెక్కించండి: ${now} ఉంటే నమోదైంది.`,
} satisfies SameAs<typeof en>
