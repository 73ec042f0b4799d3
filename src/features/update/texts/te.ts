import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) => `కొనసాగడానికి Brevanto కొత్త వెర్షన్ కావాలి. మీ దగ్గర ${installed} ఉంది, కొత్తది ${latest}.`,
  whatsNew: 'కొత్తగా ఏముంది',
  'sdui.update.banner': 'Brevanto కొత్త వెర్షన్ సిద్ధంగా ఉంది.',
  'sdui.update.btn': 'అప్\u200cడేట్ చేయండి',
  'sdui.update.later': 'తర్వాత',
  'sdui.update.open_failed': 'అప్\u200cడేట్ తెరుచుకోలేదు. మీ బ్రౌజర్\u200cలో {pata} తెరవండి.',
} satisfies SameAs<typeof en>
