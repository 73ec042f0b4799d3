/**
 * Holds the English wording for calls as one flat object, and its type also shapes `callTexts`,
 * which imports nothing but that type from here. A key renamed or removed here therefore changes
 * what may be asked of `callTexts`.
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

  // Calling somebody
  calls: 'Calls',
  searchByName: 'Search by name',
  teamDidNotLoad: 'Could not load the team. Try again.',

  // Somebody calls
  call: 'Call',
  incomingCall: 'Incoming call',
  missedCall: 'Missed call',
  accept: 'Accept',
  decline: 'Decline',

  // How a call stands
  connecting: 'Connecting…',
  reconnecting: 'Reconnecting…',
  cameraNotOn: 'Could not turn the camera on.',
  tapToReturn: 'Tap to return',
  // A function, unlike the plain strings above, since the name is known only during the call:
  // 'Team A' gives "Ongoing call with Team A. Tap to return to the call."
  ongoingCall: (name: string) => `Ongoing call with ${name}. Tap to return to the call.`,
}
