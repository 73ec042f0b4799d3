/*
 * Hindi words in Latin letters for the update prompts and the maintenance notice, held to the type
 * of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // The installed version comes first and the latest second. Both are strings, so swapped
  // arguments would compile and tell the user the wrong version.
  newerNeeded: (installed, latest) =>
    `Aage badhne ke liye Brevanto ka naya version chahiye. Aapke phone mein ${installed} hai, naya ${latest} hai.`,
  whatsNew: 'Naya kya hai',
  'sdui.update.banner': 'Brevanto ka naya version taiyaar hai.',
  'sdui.update.btn': 'Update karein',
  'sdui.update.later': 'Baad mein',
  'sdui.update.open_failed': 'Update nahi khula. Apne browser mein {pata} kholein.',
  newVersionOut: 'Brevanto ka naya version aaya hai — zaroori sudhaaron ke saath.',
  requiredVersion: (version) => `Zaroori: ${version}`,
  currentVersion: (version) => `Abhi: ${version}`,
  underMaintenance: 'Sudhaar ka kaam chal raha hai',
  maintenanceExplained: 'Tay samay par sudhaar ka kaam chal raha hai. Hum jaldi wapas aayenge.',
  backSoon: 'Hum jaldi wapas aayenge',
  updateRequired: 'Update zaroori hai',
  updateNow: 'Abhi update karein',
  update: 'Update karein',
  updateAvailable: 'Naya update aaya hai',
  versionAvailable: (version) => `Version ${version} aa gaya hai.`,
} satisfies SameAs<typeof en>
