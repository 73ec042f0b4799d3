/*
 * Kannada wording of the question. The amount stands apart from the words around it, so no ending
 * has to be joined to a figure or a rupee text.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'ಇದನ್ನು ಈಗಾಗಲೇ ಬರೆಯಲಾಗಿದೆಯೇ?',
  yoursAndThis: (amount) => `ನಿಮ್ಮದು: ${amount}. ಇದು ಈಗಾಗಲೇ ಇದೆ:`,
  tickWhatIsIn: (amount) => `ನಿಮ್ಮದು ಒಟ್ಟು ${amount}. ಅದರಲ್ಲಿ ಸೇರಿರುವುದಕ್ಕೆ ಗುರುತು ಹಾಕಿ:`,
  isSame: 'ಹೌದು, ಇದು ಅದೇ',
  writeMineToo: 'ಇಲ್ಲ, ನನ್ನದನ್ನೂ ಬರೆಯಿರಿ',
  writeRest: (amount) => `ಉಳಿದ ${amount} ಬರೆಯಿರಿ`,
  writeAll: (amount) => `ಇಲ್ಲ, ಪೂರ್ತಿ ${amount} ಬರೆಯಿರಿ`,
  notWrittenAgain: 'ಇದು ಈಗಾಗಲೇ ಇತ್ತು, ಆದ್ದರಿಂದ ಮತ್ತೆ ಬರೆದಿಲ್ಲ.',
} satisfies SameAs<typeof en>
