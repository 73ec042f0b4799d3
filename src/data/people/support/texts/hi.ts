/*
 * Hindi texts of a support session. Only the type of the English ones is imported, so none of them
 * is loaded here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notSupported: 'इस फ़ोन से स्क्रीन नहीं दिखती — सपोर्ट से यहाँ लिखकर बात कर सकते हैं',
  agent: 'सपोर्ट',
  joined: (name) => `अब ${name} से बात कर सकते हैं`,
  left: 'सपोर्ट चला गया',
  wentBack: 'सपोर्ट ने पिछला पेज खोला',
  asksForControl: 'सपोर्ट आपकी स्क्रीन पर दिखाकर बताना चाहता है',
  ended: 'बातचीत ख़त्म हुई',
} satisfies SameAs<typeof en>
