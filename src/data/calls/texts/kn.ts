/*
 * Kannada wording for calls, in its own script, checked at compile time against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The history labels name the call themselves, as in 'ಒಳಬಂದ ಕರೆ', so a screen that adds the word
 * for call beside them would say it twice.
 */
export default {
  newCall: 'ಹೊಸ ಕರೆ',
  voiceCall: 'ಧ್ವನಿ ಕರೆ',
  videoCall: 'ವೀಡಿಯೊ ಕರೆ',
  missed: 'ತಪ್ಪಿದ ಕರೆ',
  incoming: 'ಒಳಬಂದ ಕರೆ',
  outgoing: 'ಮಾಡಿದ ಕರೆ',
  noCallsYet: 'ಇನ್ನೂ ಯಾವುದೇ ಕರೆ ಇಲ್ಲ',
  callsDidNotLoad: 'ಕರೆಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  calling: 'ಕರೆ ಮಾಡಲಾಗುತ್ತಿದೆ…',
  notReachable: 'ಈಗ ಲಭ್ಯವಿಲ್ಲ',
  endCall: 'ಕರೆ ಮುಗಿಸಿ',
  callEnded: 'ಕರೆ ಮುಗಿದಿದೆ',
  mute: 'ಧ್ವನಿ ನಿಲ್ಲಿಸಿ',
  unmute: 'ಧ್ವನಿ ಆರಂಭಿಸಿ',
  speaker: 'ಸ್ಪೀಕರ್',
  flipCamera: 'ಕ್ಯಾಮೆರಾ ತಿರುಗಿಸಿ',
  turnCameraOn: 'ಕ್ಯಾಮೆರಾ ಆನ್ ಮಾಡಿ',
  turnCameraOff: 'ಕ್ಯಾಮೆರಾ ಆಫ್ ಮಾಡಿ',
  allowMicrophone: 'ಕರೆ ಮಾಡಲು ಮೈಕ್ರೊಫೋನ್ ಬಳಕೆಗೆ ಅನುಮತಿ ಕೊಡಿ.',
  anotherCall: 'ಇನ್ನೊಂದು ಕರೆ ನಡೆಯುತ್ತಿದೆ.',
  callDidNotConnect: 'ಕರೆ ಸಂಪರ್ಕವಾಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>
