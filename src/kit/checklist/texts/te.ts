/*
 * The checklist's Telugu words, held to the same keys as English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  undone: 'మిగిలినవి',
  done: 'పూర్తయినవి',
  viewDetails: 'వివరాలు చూడండి',
  noTasks: 'పనులు లేవు',
} satisfies SameAs<typeof en>
