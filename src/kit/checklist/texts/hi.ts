/*
 * The checklist's Hindi words, checked against the English keys when compiling.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  undone: 'बाक़ी',
  done: 'पूरे',
  viewDetails: 'काम देखें',
  noTasks: 'कोई काम नहीं',
} satisfies SameAs<typeof en>
