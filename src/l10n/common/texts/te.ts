/*
 * Telugu words for the shared buttons, checked against the keys of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  retry: 'మళ్ళీ ప్రయత్నించండి',
  cancel: 'వద్దు',
  close: 'మూసివేయండి',
} satisfies SameAs<typeof en>
