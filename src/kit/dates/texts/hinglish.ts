import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  lastSevenDays: 'Pichhle 7 din',
  lastMonth: 'Pichhla mahina',
  custom: 'Apni taareekhein',
} satisfies SameAs<typeof en>
