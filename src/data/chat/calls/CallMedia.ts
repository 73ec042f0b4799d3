import { makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { CallPlatform, SoundPlace } from '#platform/calls/CallPlatform.ts'
import type { CallSession } from './CallSession.ts'
import { type CallSignal, hasActiveVideo } from './callSignals.ts'
import { listenToPeer } from './listenToPeer.ts'

/** What it tells the call that it belongs to. */
interface CallLinks {
  readonly session: () => CallSession
  readonly change: (change: Partial<CallSession>) => void
  readonly send: (message: object) => void
  readonly iceServers: () => Promise<readonly RTCIceServer[]>
  readonly onConnected: () => void
  readonly onFailed: () => void
  /** The other side has made room for the user's picture, and now it can't be had. */
  readonly onNoCamera: () => void
}

/** Thrown where a step goes on after its call has ended. */
class CallOver extends Error {}

/** Sound and pictures of one call. Another call gets another one, so whatever is late ends by itself. */
export class CallMedia {
  /** What the other side sends. Sound plays by itself. */
  remote: MediaStream | undefined = undefined
  /** Grows when something joins `remote`. */
  remoteTrackTick = 0
  /** The user's own picture. */
  camera: MediaStream | undefined = undefined
  private readonly phone: CallPlatform
  private readonly links: CallLinks
  private microphone: MediaStream | undefined
  private peer: RTCPeerConnection | undefined
  private preparing: Promise<RTCPeerConnection> | undefined
  private video: RTCRtpTransceiver | undefined
  private early: RTCIceCandidateInit[] | undefined = []
  private facing: 'user' | 'environment' = 'user'
  /** An offer is on its way whose answer must be followed by another one. */
  private offersAgain = false
  private wantsCamera = false
  private readonly end = new AbortController()

  constructor(phone: CallPlatform, links: CallLinks) {
    this.phone = phone
    this.links = links
    makeObservable(this, { remote: observableRef, camera: observableRef, remoteTrackTick: observable })
  }

  /** Asks the user. What he allows is used at once: a second question would open it twice. */
  async openMicrophone(): Promise<boolean> {
    this.microphone = await this.own(this.phone.microphone())
    return this.microphone !== undefined
  }

  get isReady(): boolean {
    return this.peer !== undefined
  }

  prepare(): Promise<RTCPeerConnection> {
    this.preparing ??= this.makePeer()
    return this.preparing
  }

  async offer(): Promise<void> {
    const peer = await this.prepare()
    if (peer.signalingState !== 'stable') {
      this.offersAgain = true
      return
    }
    await peer.setLocalDescription(await this.still(peer.createOffer()))
    this.mustBeOpen()
    this.links.send({ type: 'offer', sdp: peer.localDescription?.sdp })
  }

  async answer(sdp: string): Promise<void> {
    const isFirst = this.early !== undefined
    const peer = await this.prepare()
    await this.still(peer.setRemoteDescription({ type: 'offer', sdp }))
    if (hasActiveVideo(sdp)) this.joinVideo(peer)
    await this.addEarly(peer)
    await this.still(peer.setLocalDescription(await this.still(peer.createAnswer())))
    this.links.send({ type: 'answer', sdp: peer.localDescription?.sdp })
    if (isFirst || !this.wantsCamera) return
    this.wantsCamera = false
    // Not waited for: the user may have to be asked.
    void this.setCameraOn(true).then((isOn) => isOn || this.links.onNoCamera())
  }

  async hear(signal: CallSignal): Promise<void> {
    const { peer } = this
    if (signal.type === 'candidate') {
      if (this.early) this.early.push(signal.candidate)
      else await peer?.addIceCandidate(signal.candidate)
    } else if (signal.type === 'control') {
      if (signal.camera !== undefined) {
        this.links.change({ remoteCameraOn: signal.camera, ...(signal.camera && { video: true }) })
      }
      if (signal.wantsVideo && peer && !this.video && this.isCaller) await this.addVideo(peer)
    } else if (signal.type === 'answer' && peer) {
      await this.still(peer.setRemoteDescription({ type: 'answer', sdp: signal.sdp }))
      await this.addEarly(peer)
      if (this.links.session().cameraOn) this.tellCamera(true)
      if (!this.offersAgain) return
      this.offersAgain = false
      await this.offer()
    }
  }

  /** true also when the other side must make room for the picture first. */
  async setCameraOn(isOn: boolean): Promise<boolean> {
    const { peer } = this
    if (!peer || this.isClosed) return false
    try {
      if (!isOn) {
        this.wantsCamera = false
        await this.video?.sender.replaceTrack(null)
        this.dropCamera()
        this.tellCamera(false)
        return true
      }
      if (this.links.session().cameraOn) return true
      if (!this.video && !this.isCaller) {
        this.wantsCamera = true
        this.links.send({ type: 'ice', bv_signal: { want_video: true } })
        return true
      }
      const track = await this.openCamera()
      if (!track) return false
      // The other side may have asked for pictures meanwhile.
      if (this.video) {
        await this.still(this.video.sender.replaceTrack(track))
        this.tellCamera(true)
      } else await this.addVideo(peer, track)
      return true
    } catch {
      // The camera would go on filming, and nobody would see it.
      if (isOn && !this.isClosed) this.dropCamera()
      return false
    }
  }

  /** Whether the other side hears the user. */
  toggleMute() {
    const track = this.microphone?.getAudioTracks()[0]
    if (!track) return
    track.enabled = !track.enabled
    this.links.change({ muted: !track.enabled })
  }

  /** On phones the microphone decides where the whole call is heard. */
  async hearAt(place: SoundPlace): Promise<boolean> {
    const microphone = await this.own(this.phone.microphone(place))
    const track = microphone?.getAudioTracks()[0]
    const sender = this.peer?.getSenders().find(({ track }) => track?.kind === 'audio')
    if (!track || !sender) {
      stop(microphone)
      return false
    }
    track.enabled = !this.links.session().muted
    const before = this.microphone
    this.microphone = microphone
    try {
      await sender.replaceTrack(track)
    } finally {
      stop(before)
    }
    return true
  }

  /** Android gives a second lens only once the first is off. */
  async switchCamera(): Promise<void> {
    if (!this.camera || !this.video) return
    const [before, next] =
      this.facing === 'user' ? (['user', 'environment'] as const) : (['environment', 'user'] as const)
    stop(this.camera)
    this.facing = next
    let track = await this.openCamera()
    if (!track) {
      this.facing = before
      track = await this.openCamera()
    }
    await this.video.sender.replaceTrack(track ?? null)
    if (track) return
    this.dropCamera()
    this.tellCamera(false)
  }

  /** Whatever is open, or still opening, is given back to the phone. */
  close() {
    this.end.abort()
    this.peer?.close()
    stop(this.microphone)
    stop(this.camera)
    runInAction(() => {
      this.remote = undefined
      this.camera = undefined
    })
  }

  private get isClosed(): boolean {
    return this.end.signal.aborted
  }

  private get isCaller(): boolean {
    return this.links.session().direction === 'outgoing'
  }

  private async makePeer(): Promise<RTCPeerConnection> {
    const iceServers = await this.still(this.links.iceServers())
    const hasVideo = this.links.session().video && this.isCaller
    // One after the other: asked for together, a refused camera would refuse the microphone too.
    const picture = hasVideo ? await this.openCamera() : undefined
    const peer = await this.phone.peer(iceServers)
    if (this.isClosed) peer.close()
    this.mustBeOpen()
    const [sound] = this.microphone?.getAudioTracks() ?? []
    if (sound) peer.addTrack(sound, this.microphone!)
    if (hasVideo) this.addTransceiver(peer, picture)
    this.listen(peer)
    this.peer = peer
    return peer
  }

  private listen(peer: RTCPeerConnection) {
    const { send, change, onFailed, onConnected } = this.links
    listenToPeer(peer, () => !this.isClosed, {
      onCandidate: (candidate) => send({ type: 'ice', ...candidate }),
      onTrack: (event) => this.take(event),
      onFailed,
      onLost: () => change({ reconnecting: true }),
      onConnected,
    })
  }

  private take({ track, streams }: RTCTrackEvent) {
    const remote = this.remote ?? streams[0] ?? new MediaStream()
    if (!remote.getTracks().some(({ id }) => id === track.id)) remote.addTrack(track)
    if (!this.remote) this.phone.play(remote, this.end.signal).catch(() => {})
    runInAction(() => {
      this.remote = remote
      this.remoteTrackTick += 1
    })
    if (track.kind === 'video') this.links.change({ video: true, remoteVideo: true })
  }

  /** The other side has made room for pictures, and ours may go there too. */
  private joinVideo(peer: RTCPeerConnection) {
    this.video = peer.getTransceivers().find(({ receiver }) => receiver.track.kind === 'video')
    if (this.video) this.video.direction = 'sendrecv'
    if (!this.links.session().video) this.links.change({ video: true, speakerOn: true })
  }

  private async addVideo(peer: RTCPeerConnection, track?: MediaStreamTrack) {
    this.addTransceiver(peer, track)
    this.links.change({ video: true })
    await this.offer()
  }

  private addTransceiver(peer: RTCPeerConnection, track?: MediaStreamTrack) {
    const streams = this.microphone ? [this.microphone] : []
    this.video = peer.addTransceiver(track ?? 'video', { direction: 'sendrecv', streams })
  }

  private async openCamera(): Promise<MediaStreamTrack | undefined> {
    const camera = await this.own(this.phone.camera(this.facing))
    const track = camera?.getVideoTracks()[0]
    if (!track) {
      stop(camera)
      return undefined
    }
    runInAction(() => {
      this.camera = camera
    })
    this.links.change({ video: true, cameraOn: true })
    return track
  }

  private dropCamera() {
    stop(this.camera)
    runInAction(() => {
      this.camera = undefined
    })
    this.links.change({ cameraOn: false })
  }

  tellCamera(camera: boolean) {
    this.links.send({ type: 'ice', bv_signal: { camera } })
  }

  /** Those that came before the other side's description; from now on they need no place. */
  private async addEarly(peer: RTCPeerConnection) {
    const early = this.early ?? []
    this.early = undefined
    for (const candidate of early) await peer.addIceCandidate(candidate).catch(() => {})
  }

  /** A stream that comes after the end is stopped: nobody else would, and the phone would go on listening. */
  private async own(opening: Promise<MediaStream | undefined>): Promise<MediaStream | undefined> {
    const stream = await opening
    if (this.isClosed) stop(stream)
    this.mustBeOpen()
    return stream
  }

  private async still<T>(step: Promise<T>): Promise<T> {
    const result = await step
    this.mustBeOpen()
    return result
  }

  private mustBeOpen() {
    if (this.isClosed) throw new CallOver()
  }
}

function stop(stream: MediaStream | undefined) {
  for (const track of stream?.getTracks() ?? []) track.stop()
}
