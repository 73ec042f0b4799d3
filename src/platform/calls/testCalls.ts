/*
 * Plays the part of microphone, camera and peer connection for tests, with plain objects cast to
 * the browser's types. A test steers it through `allowed` and reads what happened from `tracks`,
 * `peers` and `isRinging`. Descriptions made by one peer are carried to the other by the caller;
 * they name just the kinds of the sections, and an answer is what turns a new peer into a
 * connected one.
 */
import type { CallPlatform } from './CallPlatform.ts'

interface TestTrack {
  readonly kind: 'audio' | 'video'
  readonly id: string
  enabled: boolean
  isStopped: boolean
  stop(): void
}

interface TestCalls extends CallPlatform {
  /** What its user allows. */
  readonly allowed: { microphone: boolean; camera: boolean }
  /** All that was ever opened: what isn't stopped still listens or looks. */
  readonly tracks: TestTrack[]
  readonly peers: TestPeer[]
  isRinging: boolean
}

/** A phone that talks without sound. Two of them are connected once each has both descriptions. */
export function testCalls(): TestCalls {
  const streamOf = (kind: 'audio' | 'video') => {
    const track: TestTrack = {
      kind,
      id: crypto.randomUUID(),
      enabled: true,
      isStopped: false,
      stop: () => {
        track.isStopped = true
      },
    }
    // `calls` is declared further down, which works because this runs only when a microphone or
    // camera is asked for.
    calls.tracks.push(track)
    return testStream([track])
  }
  const calls: TestCalls = {
    allowed: { microphone: true, camera: true },
    tracks: [],
    peers: [],
    isRinging: false,
    // `allowed` is read at each request, so a test can withdraw a permission between two calls.
    microphone: async () => (calls.allowed.microphone ? streamOf('audio') : undefined),
    camera: async () => (calls.allowed.camera ? streamOf('video') : undefined),
    hasSoundPlaces: async () => false,
    peer: async () => {
      const peer = new TestPeer()
      calls.peers.push(peer)
      // The cast hides that only the members of `TestPeer` exist: code that starts to use another
      // one compiles and fails when the test runs.
      return peer as unknown as RTCPeerConnection
    },
    play: async () => {},
    ring: async (until) => {
      calls.isRinging = true
      until.addEventListener('abort', () => {
        calls.isRinging = false
      })
    },
  }
  return calls
}

/**
 * The stream keeps the given array itself, so `addTrack` also shows in what `getTracks` returned
 * before.
 */
function testStream(tracks: { kind: string; id: string }[]): MediaStream {
  const ofKind = (wanted: string) => () => tracks.filter(({ kind }) => kind === wanted)
  const stream = {
    getTracks: () => tracks,
    getAudioTracks: ofKind('audio'),
    getVideoTracks: ofKind('video'),
    addTrack: (track: TestTrack) => void tracks.push(track),
  }
  return stream as unknown as MediaStream
}

interface TestTransceiver {
  direction: string
  readonly receiver: { readonly track: { readonly kind: string; readonly id: string } }
  readonly sender: { track: { kind: string } | null; replaceTrack(track: { kind: string } | null): Promise<void> }
}

/** Says of a section only its kind. */
class TestPeer {
  signalingState = 'stable'
  connectionState = 'new'
  iceConnectionState = 'new'
  localDescription: { sdp: string } | undefined
  readonly candidates: RTCIceCandidateInit[] = []
  offers = 0
  onicecandidate: ((event: { candidate: object | null }) => void) | undefined
  ontrack: ((event: { track: object; streams: object[] }) => void) | undefined
  onconnectionstatechange: (() => void) | undefined
  private readonly all: TestTransceiver[] = []
  /**
   * Kinds already reported through `ontrack`. A later description that repeats them reports
   * nothing again.
   */
  private readonly heard = new Set<string>()

  addTrack = (track: { kind: string }) => void this.add(track.kind, track)
  addTransceiver = (what: { kind: string } | string) =>
    typeof what === 'string' ? this.add(what, null) : this.add(what.kind, what)
  getTransceivers = () => this.all
  getSenders = () => this.all.map(({ sender }) => sender)
  createOffer = async () => ({ type: 'offer', sdp: this.describe() })
  createAnswer = async () => ({ type: 'answer', sdp: this.describe() })
  addIceCandidate = async (candidate: RTCIceCandidateInit) => void this.candidates.push(candidate)
  close = () => this.become('closed')

  setLocalDescription = async (description: { type: string; sdp: string }) => {
    this.localDescription = description
    if (description.type === 'offer') this.offers += 1
    this.settle(description.type)
    // Candidates follow once the state has changed. The empty one is how WebRTC marks the end of a
    // round of candidates.
    this.onicecandidate?.({ candidate: { candidate: `of ${description.type}`, sdpMid: '0', sdpMLineIndex: 0 } })
    this.onicecandidate?.({ candidate: { candidate: '' } })
  }

  setRemoteDescription = async ({ type, sdp }: { type: string; sdp: string }) => {
    // `m=audio 9` and `m=video 9` on two lines give `audio`, then `video`. A section of that kind
    // is reused if there is one, so the answer doesn't list it twice.
    for (const [, kind = ''] of sdp.matchAll(/m=(\w+)/g)) {
      const section = this.all.find(({ receiver }) => receiver.track.kind === kind) ?? this.add(kind, null)
      if (this.heard.has(kind)) continue
      this.heard.add(kind)
      this.ontrack?.({ track: section.receiver.track, streams: [testStream([])] })
    }
    this.settle(type)
  }

  become(state: string) {
    this.connectionState = state
    // A real connection fires no event for its own `close` either, so a listener hears of other
    // changes only.
    if (state !== 'closed') this.onconnectionstatechange?.()
  }

  private add(kind: string, track: { kind: string } | null): TestTransceiver {
    const sender: TestTransceiver['sender'] = {
      track,
      replaceTrack: async (next) => {
        sender.track = next
      },
    }
    const section = { direction: 'sendrecv', receiver: { track: { kind, id: crypto.randomUUID() } }, sender }
    this.all.push(section)
    return section
  }

  private describe = () => this.all.map(({ receiver }) => `m=${receiver.track.kind} 9`).join('\r\n')

  private settle(type: string) {
    // The offering side goes from `offered` to `stable` when it sets the remote answer, the
    // answering side when it sets its local one. Each connects at that step, and only from `new`:
    // a later round of offer and answer leaves the connection state alone.
    this.signalingState = type === 'offer' ? 'offered' : 'stable'
    if (type === 'answer' && this.connectionState === 'new') this.become('connected')
  }
}
