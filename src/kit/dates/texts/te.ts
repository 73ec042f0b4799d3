import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  lastSevenDays: 'గత 7 రోజులు',
  lastMonth: 'గత నెల',
  custom: 'మీ తేదీలు',
} satisfies SameAs<typeof en>
