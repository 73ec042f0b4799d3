/*
 * Telugu words for the update prompts and the maintenance notice, held to the type of the English
 * texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) => `కొనసాగడానికి Brevanto కొత్త వెర్షన్ కావాలి. మీ దగ్గర ${installed} ఉంది, కొత్తది ${latest}.`,
  whatsNew: 'కొత్తగా ఏముంది',
  'sdui.update.banner': 'Brevanto కొత్త వెర్షన్ సిద్ధంగా ఉంది.',
  'sdui.update.btn': 'అప్\u200cడేట్ చేయండి',
  'sdui.update.later': 'తర్వాత',
  'sdui.update.open_failed': 'అప్\u200cడేట్ తెరుచుకోలేదు. మీ బ్రౌజర్\u200cలో {pata} తెరవండి.',
  newVersionOut: 'Brevanto కొత్త వెర్షన్ వచ్చింది — ముఖ్యమైన సవరణలతో.',
  // Puts the version behind the label as it came, so 2.2.84 reads అవసరం: 2.2.84.
  requiredVersion: (version) => `అవసరం: ${version}`,
  currentVersion: (version) => `ప్రస్తుతం: ${version}`,
  underMaintenance: 'నిర్వహణ పని జరుగుతోంది',
  maintenanceExplained: 'యాప్ బాగుచేసే పని జరుగుతోంది. త్వరలో తిరిగి వస్తాం.',
  backSoon: 'త్వరలో తిరిగి వస్తాం',
  updateRequired: 'అప్\u200cడేట్ తప్పనిసరి',
  updateNow: 'ఇప్పుడే అప్\u200cడేట్ చేయండి',
  update: 'అప్\u200cడేట్ చేయండి',
  updateAvailable: 'కొత్త అప్\u200cడేట్ వచ్చింది',
  versionAvailable: (version) => `వెర్షన్ ${version} వచ్చింది.`,
} satisfies SameAs<typeof en>
