import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  fileIsEmpty: 'ಫೈಲ್ ಖಾಲಿ ಇದೆ',
  noRoomForIt: 'ಈ ಫೋನ್\u200cನಲ್ಲಿ ಜಾಗವಿಲ್ಲ',
  replaced: 'ಇದರ ನಂತರ ಬೇರೆಯದನ್ನು ಶೇರ್ ಮಾಡಲಾಗಿದೆ',
  fromElsewhere: 'ಬೇರೆ ಆ್ಯಪ್ ಅಥವಾ ಪುಟದಿಂದ',
} satisfies SameAs<typeof en>
