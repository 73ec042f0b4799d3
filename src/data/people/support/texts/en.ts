/**
 * English texts of a support session; their type is the pattern the other languages are held to.
 */
export default {
  notSupported: "Screen sharing isn't supported on this device — the agent can still chat with you",
  agent: 'Support agent',
  joined: (name: string) => `${name} joined`,
  left: 'Agent left the session',
  wentBack: 'Agent navigated back',
  asksForControl: 'Agent is requesting remote control',
  ended: 'Session ended',
}
