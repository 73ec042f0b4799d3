/*
 * Telugu words for bank deposits, with `sent` taking its parameter's type from the English
 * function.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  slipNumber: 'స్లిప్ నంబర్',
  note: 'గమనిక',
  cannotSee: 'బ్యాంక్ జమలను చూడటానికి మీకు అనుమతి లేదు — యజమానిని అడగండి',
  slipNotLoaded: 'స్లిప్ ఫోటో లోడ్ కాలేదు',
  sent: (amount) => `${amount} జమ వివరాలు పంపాం. ఇక మేనేజర్ ఆమోదించాలి.`,
} satisfies SameAs<typeof en>
