/*
 * The checklist's Kannada words; `satisfies` holds them to the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  undone: 'ಬಾಕಿ',
  done: 'ಪೂರ್ಣ',
  viewDetails: 'ವಿವರಗಳನ್ನು ನೋಡಿ',
  noTasks: 'ಕೆಲಸಗಳಿಲ್ಲ',
} satisfies SameAs<typeof en>
