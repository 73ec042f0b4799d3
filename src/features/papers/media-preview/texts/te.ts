import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  caption: 'దీనితో పాటు ఏదైనా రాయండి',
  notTaken: 'వీటిని పంపడానికి ఉంచలేకపోయాం. ఫోన్\u200cలో కొంత చోటు చేసి మళ్ళీ ప్రయత్నించండి.',
  'tray.pick_failed': 'ఫోటో లేదా ఫైల్ తెరుచుకోలేదు. మళ్ళీ ఎంచుకోండి.',
  addMore: 'ఇంకా చేర్చండి',
  removeThis: 'దీన్ని తీసేయండి',
  checkBeforeSending: 'పంపే ముందు చూసుకోండి',
} satisfies SameAs<typeof en>
