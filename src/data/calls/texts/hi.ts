/*
 * Hindi wording for calls, in Devanagari, checked at compile time against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The history labels are feminine, to agree with 'कॉल': 'आई हुई' and 'की हुई' would need other
 * endings beside a masculine noun.
 */
export default {
  newCall: 'नई कॉल',
  voiceCall: 'वॉइस कॉल',
  videoCall: 'वीडियो कॉल',
  missed: 'छूट गई',
  incoming: 'आई हुई',
  outgoing: 'की हुई',
  noCallsYet: 'अभी कोई कॉल नहीं',
  callsDidNotLoad: 'कॉल नहीं आईं। फिर कोशिश करें।',
  calling: 'कॉल जा रही है…',
  notReachable: 'अभी पहुँच से बाहर',
  endCall: 'कॉल काटें',
  callEnded: 'कॉल ख़त्म',
  mute: 'आवाज़ बंद करें',
  unmute: 'आवाज़ चालू करें',
  speaker: 'स्पीकर',
  flipCamera: 'कैमरा पलटें',
  turnCameraOn: 'कैमरा चालू करें',
  turnCameraOff: 'कैमरा बंद करें',
  allowMicrophone: 'कॉल करने के लिए माइक्रोफ़ोन की इजाज़त दें।',
  anotherCall: 'दूसरी कॉल चल रही है।',
  callDidNotConnect: 'कॉल नहीं लगी। फिर कोशिश करें।',
} satisfies SameAs<typeof en>
