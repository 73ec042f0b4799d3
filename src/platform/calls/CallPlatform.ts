/** `loud`: the whole call is heard over the loudspeaker; `quiet`: at the ear, or in a headset. */
export type SoundPlace = 'loud' | 'quiet'

/** What a phone gives for talking; its code comes with the first call. Whoever gets a stream stops its tracks, or the phone goes on saying that it listens. */
export interface CallPlatform {
  /** Asks the user where nobody has asked before. undefined: he refuses, or there is none. */
  microphone(place?: SoundPlace): Promise<MediaStream | undefined>
  /** The same, of the lens on the front or on the back. */
  camera(facing: 'user' | 'environment'): Promise<MediaStream | undefined>
  /** Whether `microphone` can choose a place. Known only while a microphone is open. */
  hasSoundPlaces(): Promise<boolean>
  peer(iceServers: readonly RTCIceServer[]): Promise<RTCPeerConnection>
  /** Lets the other side be heard, whatever page is open. */
  play(sound: MediaStream, until: AbortSignal): Promise<void>
  /** Rings and shakes. */
  ring(until: AbortSignal): Promise<void>
}
