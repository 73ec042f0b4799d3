/*
 * Hindi words for bank deposits in Latin letters, held by `satisfies` to the same keys as the
 * English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  slipNumber: 'Parchi number',
  note: 'Khaas baat',
  cannotSee: 'Aapko bank jama dekhne ki ijaazat nahi hai — maalik se kahiye',
  slipNotLoaded: 'Parchi ki photo nahi khuli',
  sent: (amount) => `${amount} ke jama ki jaankari bhej di. Ab manager manzoor karenge.`,
} satisfies SameAs<typeof en>
