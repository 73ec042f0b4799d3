import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'file khaali hai',
  noRoomForIt: 'is phone mein jagah nahi hai',
} satisfies SameAs<typeof en>
