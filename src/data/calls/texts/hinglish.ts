/*
 * Hindi wording for calls in Latin letters, checked at compile time against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * Common English words such as 'Speaker' and 'Video call' stay as they are, while the sentences
 * around them follow Hindi grammar, as in 'Call nahi lagi'.
 */
export default {
  newCall: 'Nayi call',
  voiceCall: 'Voice call',
  videoCall: 'Video call',
  missed: 'Chhoot gayi',
  incoming: 'Aayi hui',
  outgoing: 'Ki hui',
  noCallsYet: 'Abhi koi call nahi',
  callsDidNotLoad: 'Call nahi aayin. Phir koshish karein.',
  calling: 'Call ja rahi hai…',
  notReachable: 'Abhi pahunch se bahar',
  endCall: 'Call kaatein',
  callEnded: 'Call khatam',
  mute: 'Aawaaz band karein',
  unmute: 'Aawaaz chaalu karein',
  speaker: 'Speaker',
  flipCamera: 'Camera palatein',
  turnCameraOn: 'Camera chaalu karein',
  turnCameraOff: 'Camera band karein',
  allowMicrophone: 'Call karne ke liye microphone ki ijaazat dein.',
  anotherCall: 'Doosri call chal rahi hai.',
  callDidNotConnect: 'Call nahi lagi. Phir koshish karein.',
} satisfies SameAs<typeof en>
