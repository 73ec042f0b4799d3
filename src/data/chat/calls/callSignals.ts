/*
 * Reads one text from a call's line into a typed signal, or into undefined when it has no known
 * type or lacks what that type needs. `CallService` drops the undefined ones, so it handles
 * checked shapes only. What the phones tell each other about cameras comes inside frames of type
 * "ice", and is told apart from real candidates here.
 */
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { readFrame } from '#core/json/readFrame.ts'

/** What one side of a call tells the other, or the server both. */
export type CallSignal =
  | { readonly type: 'call_accepted' }
  | { readonly type: 'offer' | 'answer'; readonly sdp: string }
  | { readonly type: 'candidate'; readonly candidate: RTCIceCandidateInit }
  | { readonly type: 'control'; readonly camera: boolean | undefined; readonly wantsVideo: boolean }
  | { readonly type: 'call_end'; readonly reason: string }

/** undefined for what says nothing to us. */
export function readCallSignal(text: string): CallSignal | undefined {
  const frame = readFrame(text)
  switch (frame?.type) {
    case 'call_accepted':
      return { type: 'call_accepted' }
    case 'offer':
    case 'answer':
      return typeof frame.sdp === 'string' ? { type: frame.type, sdp: frame.sdp } : undefined
    case 'ice':
      // `bv_signal` is looked at first: read as a candidate, such a frame without candidate text
      // would be dropped.
      return isJsonObject(frame.bv_signal) ? readControl(frame.bv_signal) : readCandidate(frame)
    case 'call_end':
      return { type: 'call_end', reason: typeof frame.reason === 'string' ? frame.reason : 'ended' }
    default:
      return undefined
  }
}

/**
 * `camera` stays undefined when it isn't a boolean, which differs from false, a camera that is
 * off.
 */
const readControl = ({ camera, want_video }: JsonObject): CallSignal => ({
  type: 'control',
  camera: typeof camera === 'boolean' ? camera : undefined,
  wantsVideo: want_video === true,
})

function readCandidate({ candidate, sdpMid, sdpMLineIndex }: JsonObject): CallSignal | undefined {
  // An empty text names no address to try, so it goes no further.
  if (typeof candidate !== 'string' || !candidate) return undefined
  return {
    type: 'candidate',
    candidate: {
      candidate,
      sdpMid: typeof sdpMid === 'string' ? sdpMid : null,
      sdpMLineIndex: typeof sdpMLineIndex === 'number' ? Math.trunc(sdpMLineIndex) : null,
    },
  }
}

/** A refused section for pictures stays in the offer, with the port 0. */
export const hasActiveVideo = (sdp: string): boolean =>
  sdp.split(/\r?\n/).some((line) => line.startsWith('m=video ') && !line.startsWith('m=video 0 '))
