/**
 * English wording for starting a call, for the history and for the call itself; the other
 * languages are checked against the type of this object, so a key changed here concerns each of
 * them too.
 */
export default {
  newCall: 'New call',
  voiceCall: 'Voice call',
  videoCall: 'Video call',

  // History
  missed: 'Missed',
  incoming: 'Incoming',
  outgoing: 'Outgoing',
  noCallsYet: 'No calls yet',
  callsDidNotLoad: 'Could not load calls. Try again.',

  // During a call
  calling: 'Calling…',
  notReachable: 'Not reachable now',
  endCall: 'End call',
  callEnded: 'Call ended',
  mute: 'Mute',
  unmute: 'Unmute',
  speaker: 'Speaker',
  flipCamera: 'Flip camera',
  turnCameraOn: 'Turn camera on',
  turnCameraOff: 'Turn camera off',
  allowMicrophone: 'Allow the microphone to make calls.',
  anotherCall: 'Another call is in progress.',
  callDidNotConnect: 'Could not connect the call. Try again.',
}
