/*
 * Telugu wording of the question. Amounts arrive formatted and go in unchanged; only the sentence
 * around them belongs here, and its word order may differ from English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'ఇది ఇప్పటికే రాసి ఉందా?',
  yoursAndThis: (amount) => `మీది: ${amount}. ఇది ఇప్పటికే ఉంది:`,
  tickWhatIsIn: (amount) => `మీది మొత్తం ${amount}. అందులో ఉన్నవాటికి టిక్ పెట్టండి:`,
  isSame: 'అవును, ఇది అదే',
  writeMineToo: 'కాదు, నాది కూడా రాయండి',
  writeRest: (amount) => `మిగిలిన ${amount} రాయండి`,
  writeAll: (amount) => `కాదు, మొత్తం ${amount} రాయండి`,
  notWrittenAgain: 'ఇది ఇప్పటికే ఉంది, అందుకే మళ్ళీ రాయలేదు.',
} satisfies SameAs<typeof en>
