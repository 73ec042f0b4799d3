/*
 * Hindi in Latin letters for shares, checked against the English texts at compile time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'file khaali hai',
  noRoomForIt: 'is phone mein jagah nahi hai',
  replaced: 'iske baad kuchh aur share hua',
  fromElsewhere: 'Kisi aur app ya page se',
} satisfies SameAs<typeof en>
