import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) =>
    `Aage badhne ke liye Brevanto ka naya version chahiye. Aapke phone mein ${installed} hai, naya ${latest} hai.`,
  whatsNew: 'Naya kya hai',
  'sdui.update.banner': 'Brevanto ka naya version taiyaar hai.',
  'sdui.update.btn': 'Update karein',
  'sdui.update.later': 'Baad mein',
  'sdui.update.open_failed': 'Update nahi khula. Apne browser mein {pata} kholein.',
} satisfies SameAs<typeof en>
