import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isWritten: 'ಇದನ್ನು ಈಗಾಗಲೇ ಬರೆಯಲಾಗಿದೆಯೇ?',
  yoursAndThis: (amount) => `ನಿಮ್ಮದು: ${amount}. ಇದು ಈಗಾಗಲೇ ಇದೆ:`,
  tickWhatIsIn: (amount) => `ನಿಮ್ಮದು ಒಟ್ಟು ${amount}. ಅದರಲ್ಲಿ ಸೇರಿರುವುದಕ್ಕೆ ಗುರುತು ಹಾಕಿ:`,
  isSame: 'ಹೌದು, ಎರಡೂ ಒಂದೇ',
  writeMineToo: 'ಇಲ್ಲ, ನನ್ನದನ್ನೂ ಬರೆಯಿರಿ',
  writeRest: (amount) => `ಉಳಿದ ${amount} ಬರೆಯಿರಿ`,
  writeAll: (amount) => `ಇವು ಯಾವುವೂ ಅಲ್ಲ: ${amount} ಬರೆಯಿರಿ`,
  notWrittenAgain: 'ಎರಡನೇ ಬಾರಿ ಬರೆದಿಲ್ಲ.',
} satisfies SameAs<typeof en>
