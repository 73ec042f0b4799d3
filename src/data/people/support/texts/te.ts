import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notSupported: 'ఈ ఫోన్ నుండి స్క్రీన్ చూపించలేరు — సపోర్ట్\u200cతో ఇక్కడ రాసి మాట్లాడవచ్చు',
  agent: 'సపోర్ట్',
  joined: (name) => `${name} వచ్చారు`,
  left: 'సపోర్ట్ వెళ్లిపోయారు',
  wentBack: 'సపోర్ట్ వెనుక పేజీ తెరిచారు',
  asksForControl: 'సపోర్ట్ మీ స్క్రీన్ మీద చూపించడానికి అనుమతి అడుగుతున్నారు',
  ended: 'మాట్లాడటం ముగిసింది',
} satisfies SameAs<typeof en>
