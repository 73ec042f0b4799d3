import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'స్టాక్ నమోదు అయింది',
  sheetsNotReadYet: 'స్టాక్ నమోదు అయ్యే వరకు సేల్ షీట్\u200cలు చదవబడవు.',
  stockNotConfirmed: 'స్టాక్ సరిచూశాం: ఇవి నిర్ధారణ కాలేదు —',
  pagesAreWithTeam: 'మీ రిజిస్టర్ పేజీలను Brevanto బృందం తనిఖీ చేస్తోంది. స్టాక్ నమోదు అయ్యాక సేల్ షీట్\u200cలు పంపవచ్చు.',
} satisfies SameAs<typeof en>
