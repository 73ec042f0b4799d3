import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  workspaces: 'ಕೆಲಸದ ಪುಟಗಳು',
  workspaceIsComing: (name) => `${name}: ಈ ಪುಟ ಇನ್ನೂ ಇಲ್ಲ.`,
  'group.pick_chat': 'ಒಂದು ಮಾತುಕತೆ ಆರಿಸಿ',
  'group.pick_chat_hint': 'ಅಂಗಡಿ ಗುಂಪುಗಳು ಮತ್ತು ತಂಡದ ಚಾಟ್\u200cಗಳು ಪಟ್ಟಿಯ ಪಕ್ಕದಲ್ಲೇ ಇಲ್ಲಿ ತೆರೆಯುತ್ತವೆ.',
  shopAccounts: 'ಅಂಗಡಿ ಲೆಕ್ಕ',
  groupsAndPeople: 'ಗುಂಪುಗಳು ಮತ್ತು ಜನರು',
  noChats: 'ಇನ್ನೂ ಯಾವುದೇ ಚಾಟ್ ಇಲ್ಲ.',
  noGroupYet: 'ಇನ್ನೂ ಗುಂಪು ಇಲ್ಲ',
  noMessagesYet: 'ಇನ್ನೂ ಸಂದೇಶಗಳಿಲ್ಲ',
  photo: 'ಫೋಟೋ',
  file: 'ಫೈಲ್',
  messageHidden: 'ಈ ಸಂದೇಶವನ್ನು ತೆಗೆದುಹಾಕಲಾಗಿದೆ',
  nameAndText: (name, text) => `${name}: ${text}`,
  showAll: 'ಎಲ್ಲಾ ತೋರಿಸಿ',
  unreadCount: (n) => `${n} ಓದದವು`,
  muted: 'ಧ್ವನಿ ಆಫ್',
  salesWait: (n) => `ನಿಮಗಾಗಿ · ${n} ಮಾರಾಟ`,
  // Noun and verb both change with the count: ಮಾರಾಟಗಳು with ಕಾಯುತ್ತಿವೆ for many, ಮಾರಾಟ with
  // ಕಾಯುತ್ತಿದೆ for one.
  salesWaitExplained: (n) => plural(n, `${n} ಮಾರಾಟಗಳು ನಿಮ್ಮ ಒಪ್ಪಿಗೆಗೆ ಕಾಯುತ್ತಿವೆ`, '1 ಮಾರಾಟ ನಿಮ್ಮ ಒಪ್ಪಿಗೆಗೆ ಕಾಯುತ್ತಿದೆ'),
  whoseSales: 'ಯಾವ ಅಂಗಡಿಯ ಮಾರಾಟ?',
  cashAsked: (n) => plural(n, `${n} ಜನರು ನಿಮ್ಮಲ್ಲಿ ನಗದು ಕೇಳಿದ್ದಾರೆ`, '1 ವ್ಯಕ್ತಿ ನಿಮ್ಮಲ್ಲಿ ನಗದು ಕೇಳಿದ್ದಾರೆ'),
  cashAskedHint: 'ಕೊಡಲು ಅಥವಾ ನಿರಾಕರಿಸಲು ತೆರೆಯಿರಿ',
  groupNotFound: 'ಈ ಚಾಟ್ ಸಿಗಲಿಲ್ಲ. ಅದು ಮುಚ್ಚಿರಬಹುದು, ಅಥವಾ ನೀವು ಈಗ ಸದಸ್ಯರಲ್ಲ.',
  recordNotOpened: 'ಈ ಮಾರಾಟ ತೆರೆಯಲಿಲ್ಲ.',
  shopHasNoGroup: 'ಈ ಅಂಗಡಿಗೆ ಇನ್ನೂ ಗುಂಪು ಇಲ್ಲ.',
} satisfies SameAs<typeof en>
