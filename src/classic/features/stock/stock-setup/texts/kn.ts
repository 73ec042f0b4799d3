import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAdded: (n, most) => `ಸೇರದ ಫೋಟೋಗಳು: ${n} — ಹೆಚ್ಚೆಂದರೆ ${most}`,
  bothSetsNeeded: 'ಎರಡನ್ನೂ ಸೇರಿಸಿ: ಬಿಯರ್ ಪುಟಗಳು ಮತ್ತು ಉಳಿದ ಪುಟಗಳು.',
  pagesNotSent: (set, pages) => `${set}, ಪುಟ ${pages}: ಹೋಗಿಲ್ಲ. ಇಂಟರ್ನೆಟ್ ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.`,
  stop: 'ನಿಲ್ಲಿಸಿ',
  changesAreKept: 'ನೀವು ಬದಲಿಸಿದ್ದು ಒಂದು ದಿನ ಈ ಫೋನ್\u200cನಲ್ಲೇ ಇರುತ್ತದೆ.',
  changes: (n) => `ಬದಲಾವಣೆಗಳು: ${n}`,
  rowsTaken: (sent, taken) => `ಕಳುಹಿಸಿದ ಸಾಲುಗಳು: ${sent} · ಸ್ವೀಕರಿಸಿದವು: ${taken}`,
  rowsNotRead: 'ಈ ಸಾಲುಗಳನ್ನು ಓದಲು ಆಗಲಿಲ್ಲ:',
  // The number comes last here, after the word for "more".
  moreRows: (n) => `+ ಇನ್ನೂ ${n}`,
  pageNumber: (n) => `ಪುಟ ${n}`,
  match: 'ಹೊಂದಿಕೆ',
  goodsOnShelf: 'ಅಂಗಡಿಯಲ್ಲಿ ಇದ್ದು ರಿಜಿಸ್ಟರ್\u200cನಲ್ಲಿ ಇಲ್ಲದ ಸರಕು.',
  otherGoods: 'ಬೇರೆ ಸರಕು',
  remark: 'ಟಿಪ್ಪಣಿ',
  remarkHint: 'ಈ ಸ್ಟಾಕ್ ಬಗ್ಗೆ ಏನು ನೆನಪಿರಬೇಕು?',
  rowsToSave: (saved) => `ಸೇವ್ ಆಗುವ ಸಾಲುಗಳು: ${saved}`,
  rowsLeftOut: (n) => `ಬಿಟ್ಟವು: ${n}`,
  waitsForApproval: 'ಕಳುಹಿಸಲಾಗಿದೆ. ಮ್ಯಾನೇಜರ್ ಒಪ್ಪಿಗೆ ಬಾಕಿ ಇದೆ.',
  draftIsGone: 'ಈ ಕೆಲಸ ಇನ್ನು ತೆರೆಯುವುದಿಲ್ಲ. ಫೋಟೋಗಳನ್ನು ಮತ್ತೆ ಓದಿಸಿ.',
} satisfies SameAs<typeof en>
