/*
 * Holds the English group texts, whose type the other languages are checked against.
 */
import { plural } from '#l10n/texts.ts'

export default {
  selected: (n: number) => `${n} selected`,
  memberCount: (n: number) => plural(n, `${n} members`, '1 member'),
  aboutGroup: 'About this group',
  showLess: 'Show less',
  muteNotChanged: 'Could not change notifications. Try again.',
}
