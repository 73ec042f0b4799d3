import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  lastSevenDays: 'पिछले 7 दिन',
  lastMonth: 'पिछला महीना',
  custom: 'अपनी तारीख़ें',
} satisfies SameAs<typeof en>
