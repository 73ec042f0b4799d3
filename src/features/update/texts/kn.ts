/*
 * Kannada words for the update prompts and the maintenance notice, held to the type of the English
 * texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newerNeeded: (installed, latest) => `ಮುಂದುವರಿಯಲು Brevanto ಹೊಸ ಆವೃತ್ತಿ ಬೇಕು. ನಿಮ್ಮಲ್ಲಿ ${installed} ಇದೆ, ಹೊಸದು ${latest}.`,
  whatsNew: 'ಹೊಸದೇನು',
  'sdui.update.banner': 'Brevanto ಹೊಸ ಆವೃತ್ತಿ ಸಿದ್ಧವಾಗಿದೆ.',
  'sdui.update.btn': 'ಅಪ್\u200cಡೇಟ್ ಮಾಡಿ',
  'sdui.update.later': 'ನಂತರ',
  'sdui.update.open_failed': 'ಅಪ್\u200cಡೇಟ್ ತೆರೆಯಲಿಲ್ಲ. ನಿಮ್ಮ ಬ್ರೌಸರ್\u200cನಲ್ಲಿ {pata} ತೆರೆಯಿರಿ.',
  newVersionOut: 'Brevanto ಹೊಸ ಆವೃತ್ತಿ ಬಂದಿದೆ — ಮುಖ್ಯ ತೊಂದರೆಗಳನ್ನು ಸರಿಪಡಿಸಲಾಗಿದೆ.',
  requiredVersion: (version) => `ಅಗತ್ಯ: ${version}`,
  currentVersion: (version) => `ಈಗ: ${version}`,
  underMaintenance: 'ನಿರ್ವಹಣೆ ಕೆಲಸ ನಡೆಯುತ್ತಿದೆ',
  maintenanceExplained: 'ಆ್ಯಪ್ ಸರಿಪಡಿಸುವ ಕೆಲಸ ನಡೆಯುತ್ತಿದೆ. ಬೇಗ ಮರಳಿ ಬರುತ್ತೇವೆ.',
  backSoon: 'ಬೇಗ ಮರಳಿ ಬರುತ್ತೇವೆ',
  updateRequired: 'ಅಪ್\u200cಡೇಟ್ ಅಗತ್ಯ',
  updateNow: 'ಈಗಲೇ ಅಪ್\u200cಡೇಟ್ ಮಾಡಿ',
  update: 'ಅಪ್\u200cಡೇಟ್ ಮಾಡಿ',
  updateAvailable: 'ಹೊಸ ಅಪ್\u200cಡೇಟ್ ಬಂದಿದೆ',
  versionAvailable: (version) => `ಆವೃತ್ತಿ ${version} ಬಂದಿದೆ.`,
} satisfies SameAs<typeof en>
