/*
 * Kannada texts for the photo screens, tied to the English ones by type alone, so a mismatch shows
 * when compiling and not when running.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selectSource: 'ಫೋಟೋ ಎಲ್ಲಿಂದ?',
  camera: 'ಕ್ಯಾಮೆರಾ',
  gallery: 'ಗ್ಯಾಲರಿ',
  takePhoto: 'ಫೋಟೋ ತೆಗೆಯಿರಿ',
  retakePhoto: 'ಫೋಟೋ ಮತ್ತೆ ತೆಗೆಯಿರಿ',
  discard: 'ಅಳಿಸಿ',
  chooseSaved: 'ಉಳಿಸಿದ ಫೋಟೋ ಆರಿಸಿ',
  openCameraApp: 'ಫೋನ್\u200cನ ಕ್ಯಾಮೆರಾ ಆ್ಯಪ್ ತೆರೆಯಿರಿ',
  cameraDenied: 'Brevantoಗೆ ಕ್ಯಾಮೆರಾ ಬಳಸಲು ಅನುಮತಿ ಇಲ್ಲ. ಬ್ರೌಸರ್\u200cನಲ್ಲಿ ಈ ಸೈಟ್\u200cನ ಸೆಟ್ಟಿಂಗ್\u200cಗಳಲ್ಲಿ ಅನುಮತಿಸಿ, ಅಥವಾ ಫೋಟೋ ಆರಿಸಿ.',
  cameraMissing: 'ಕ್ಯಾಮೆರಾ ತೆರೆಯಲಿಲ್ಲ. ಫೋಟೋ ಆರಿಸಿ.',
  photoNotTaken: 'ಫೋಟೋ ಬರಲಿಲ್ಲ. ಮತ್ತೆ ತೆಗೆಯಿರಿ.',
  notRead: 'ಈ ಫೋಟೋ ತೆರೆಯುತ್ತಿಲ್ಲ. JPG, PNG ಅಥವಾ WebP ಫೋಟೋ ಆರಿಸಿ.',
  noRoom: 'ಈ ಫೋಟೋಗೆ ಫೋನ್\u200cನಲ್ಲಿ ಜಾಗವಿಲ್ಲ. ಸ್ವಲ್ಪ ಜಾಗ ಖಾಲಿ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  cropImage: 'ಫೋಟೋ ಕತ್ತರಿಸಿ',
  turn: 'ತಿರುಗಿಸಿ',
  free: 'ನಿಮ್ಮಿಷ್ಟ',
  photoNotLoaded: 'ಫೋಟೋ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  photoBroken: 'ಈ ಫೋಟೋ ತೋರಿಸಲಾಗುತ್ತಿಲ್ಲ',
  fileNotLoaded: 'ಫೈಲ್ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  share: 'ಹಂಚಿಕೊಳ್ಳಿ',
  // The count follows the slash, as in 4 / 9, and digits stay Western.
  imageOf: (at: number, count: number) => `ಫೋಟೋ ${at} / ${count}`,
  swipeHint: 'ಇನ್ನಷ್ಟು ನೋಡಲು ಸ್ವೈಪ್ ಮಾಡಿ • ಜೂಮ್\u200cಗೆ ಎರಡು ಬೆರಳು',
  cropDocument: 'ಕಾಗದದ ಅಂಚು ಆರಿಸಿ',
} satisfies SameAs<typeof en>
