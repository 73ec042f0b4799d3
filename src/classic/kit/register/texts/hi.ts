/*
 * Hindi labels of the switch for new goods, held by type to the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newWillBeAdded: 'नया माल है, जुड़ जाएगा',
  newLeftOut: 'नया माल है, अभी छोड़ा है। जोड़ना हो तो चालू करें',
} satisfies SameAs<typeof en>
