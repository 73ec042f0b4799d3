/** `connecting`: somebody has answered, and the phones are looking for each other. */
export type CallPhase = 'idle' | 'ringing' | 'connecting' | 'active' | 'ended'
export type CallDirection = 'incoming' | 'outgoing'

/** How the one call of this phone stands. */
export interface CallSession {
  readonly phase: CallPhase
  readonly direction: CallDirection
  readonly callId: string | undefined
  /** "" when the server doesn't say. */
  readonly peerId: string
  readonly peerName: string
  readonly type: string
  readonly muted: boolean
  readonly speakerOn: boolean
  /** The line between the phones is gone, and may come back. */
  readonly reconnecting: boolean
  /** One of ours, or whatever the server gives as its reason. */
  readonly endReason: string | undefined
  /** It carries pictures, or did. */
  readonly video: boolean
  readonly cameraOn: boolean
  /** The other side could send a picture; whether it does now is `remoteCameraOn`. */
  readonly remoteVideo: boolean
  readonly remoteCameraOn: boolean
}

export const NO_CALL: CallSession = {
  phase: 'idle',
  direction: 'outgoing',
  callId: undefined,
  peerId: '',
  peerName: '',
  type: 'internal',
  muted: false,
  speakerOn: false,
  reconnecting: false,
  endReason: undefined,
  video: false,
  cameraOn: false,
  remoteVideo: false,
  remoteCameraOn: false,
}

export const isLivePhase = (phase: CallPhase): boolean => phase !== 'idle' && phase !== 'ended'
