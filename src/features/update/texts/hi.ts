/*
 * Hindi words for the update prompts and the maintenance notice, checked at compile time against
 * the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The satisfies clause at the end gives the two parameters their types, so none are written
  // here.
  newerNeeded: (installed, latest) =>
    `आगे बढ़ने के लिए Brevanto का नया वर्शन चाहिए। आपके फ़ोन में ${installed} है, नया ${latest} है।`,
  whatsNew: 'नया क्या है',
  'sdui.update.banner': 'Brevanto का नया वर्शन तैयार है।',
  'sdui.update.btn': 'अपडेट करें',
  'sdui.update.later': 'बाद में',
  'sdui.update.open_failed': 'अपडेट नहीं खुला। अपने ब्राउज़र में {pata} खोलें।',
  newVersionOut: 'Brevanto का नया वर्शन आया है — ज़रूरी सुधारों के साथ।',
  requiredVersion: (version) => `ज़रूरी: ${version}`,
  currentVersion: (version) => `अभी: ${version}`,
  underMaintenance: 'सुधार का काम चल रहा है',
  maintenanceExplained: 'तय समय पर सुधार का काम चल रहा है। हम जल्दी वापस आएँगे।',
  backSoon: 'हम जल्दी वापस आएँगे',
  updateRequired: 'अपडेट ज़रूरी है',
  updateNow: 'अभी अपडेट करें',
  update: 'अपडेट करें',
  updateAvailable: 'नया अपडेट आया है',
  // With 9.1.0 this reads वर्शन 9.1.0 आ गया है।
  versionAvailable: (version) => `वर्शन ${version} आ गया है।`,
} satisfies SameAs<typeof en>
