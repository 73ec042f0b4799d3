/*
 * Names the roles in Hindi; `satisfies` stops the build from type-checking when an English key has
 * no counterpart.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  staff: 'स्टाफ़',
  salesman: 'सेल्समैन',
  executive: 'एक्ज़ीक्यूटिव',
  assistantManager: 'असिस्टेंट मैनेजर',
  manager: 'मैनेजर',
  owner: 'मालिक',
  admin: 'एडमिन',
} satisfies SameAs<typeof en>
