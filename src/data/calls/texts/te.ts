/*
 * Telugu wording for calls, in its own script, checked at compile time against the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  newCall: 'కొత్త కాల్',
  voiceCall: 'వాయిస్ కాల్',
  videoCall: 'వీడియో కాల్',
  missed: 'మిస్ అయింది',
  incoming: 'వచ్చినది',
  outgoing: 'చేసినది',
  noCallsYet: 'ఇంకా కాల్స్ లేవు',
  callsDidNotLoad: 'కాల్స్ లోడ్ కాలేదు. మళ్ళీ ప్రయత్నించండి.',
  calling: 'కాల్ చేస్తోంది…',
  notReachable: 'ఇప్పుడు అందుబాటులో లేరు',
  endCall: 'కాల్ ముగించండి',
  callEnded: 'కాల్ ముగిసింది',
  mute: 'మ్యూట్ చేయండి',
  unmute: 'అన్\u200cమ్యూట్ చేయండి',
  speaker: 'స్పీకర్',
  flipCamera: 'కెమెరా తిప్పండి',
  turnCameraOn: 'కెమెరా ఆన్ చేయండి',
  turnCameraOff: 'కెమెరా ఆఫ్ చేయండి',
  allowMicrophone: 'కాల్స్ చేయడానికి మైక్రోఫోన్\u200cకు అనుమతి ఇవ్వండి.',
  anotherCall: 'మరో కాల్ జరుగుతోంది.',
  callDidNotConnect: 'కాల్ కలవలేదు. మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>
