import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) =>
    `आगे बढ़ने के लिए Brevanto का नया वर्शन चाहिए। आपके फ़ोन में ${installed} है, नया ${latest} है।`,
  whatsNew: 'नया क्या है',
  'sdui.update.banner': 'Brevanto का नया वर्शन तैयार है।',
  'sdui.update.btn': 'अपडेट करें',
  'sdui.update.later': 'बाद में',
  'sdui.update.open_failed': 'अपडेट नहीं खुला। अपने ब्राउज़र में {pata} खोलें।',
} satisfies SameAs<typeof en>
