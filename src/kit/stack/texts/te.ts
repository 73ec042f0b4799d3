import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'ఈ పేజీ తెరుచుకోలేదు',
  notOpenedHint: 'మీ ఇంటర్నెట్ చూసి మళ్ళీ ప్రయత్నించండి.',
  fault: 'ఈ పేజీలో ఏదో తప్పు జరిగింది',
} satisfies SameAs<typeof en>
