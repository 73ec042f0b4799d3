import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'
import { CallApi, type CallKey } from './CallApi.ts'
import { CallLines } from './CallLines.ts'
import { CallMedia } from './CallMedia.ts'
import { type CallSession, isLivePhase, NO_CALL } from './CallSession.ts'
import { type CallSignal, readCallSignal } from './callSignals.ts'
import type { CallRole } from './callSocketUri.ts'
import { IceServers } from './IceServers.ts'
import { Talk } from './Talk.ts'

interface OutgoingCall {
  readonly calleeId: string
  readonly peerName: string
  readonly type?: string
  readonly video?: boolean
}

export interface IncomingCall extends CallKey {
  /** "" when the server doesn't say. */
  readonly callerName: string
  readonly callerId: string | undefined
  readonly type: string
}

/** What belongs to one call. Whoever comes back from a wait and finds another one here is late, and does nothing more. */
interface Ongoing {
  readonly media: CallMedia
  readonly endings: (() => void)[]
  /** Once the server knows of it. */
  key?: CallKey
  line?: SocketChannel
  isAccepted: boolean
  hasOffered: boolean
  /** What the other side says is done in the order in which it came. */
  heard: Promise<unknown>
}

const PING_MS = 25_000
const SECOND_MS = 1000

/** The one call of this phone. */
export class CallService extends InApp {
  session: CallSession = NO_CALL
  /** Since both could hear each other. */
  elapsedSeconds = 0
  /** Whether the user sees the call's own screen, and not only its strip. */
  inCallScreenVisible = false
  /** Whether this phone can lead the sound to its loudspeaker and away from it. */
  hasSpeakerSwitch = false
  /** How often the camera was wanted and couldn't be had. */
  cameraFailures = 0
  private call: Ongoing | undefined = undefined
  readonly #phone: Platform
  readonly #api = this.app.get(CallApi)
  readonly #lines = this.app.get(CallLines)
  readonly #ice = this.app.get(IceServers)
  readonly #talk = this.app.get(Talk)

  constructor(app: App) {
    super(app)
    this.#phone = app.platform
    makeState<this, 'call'>(this, { session: observableRef, call: observableRef })
    app.session.onChange(this.endForSessionChange)
  }

  get isLive(): boolean {
    return isLivePhase(this.session.phase)
  }

  get media(): CallMedia | undefined {
    return this.call?.media
  }

  /** Ends when the other phone rings and can answer; false when it doesn't. */
  async startCall({ calleeId, peerName, type = 'internal', video = false }: OutgoingCall): Promise<boolean> {
    if (this.isLive) return false
    const call = this.begin({ ...NO_CALL, phase: 'ringing', peerId: calleeId, peerName, type, video, speakerOn: video })
    try {
      if (!(await call.media.openMicrophone())) return this.fail(call, 'mic_denied')
      const begun = await this.#api.initiate(calleeId, type)
      if (typeof begun === 'string') return this.fail(call, begun)
      this.#lines.trust(begun)
      if (call !== this.call) {
        // Given up before the server had answered: the other phone rings, and nobody else would tell it.
        void this.#lines.giveUp(begun, 'caller')
        return false
      }
      call.key = begun
      this.change({ callId: begun.callId, peerName: begun.calleeName ?? peerName })
      if (!(await this.connect(call, begun, 'caller'))) return this.fail(call, 'ws_failed')
      await call.media.prepare()
      this.offerOnce(call)
      return true
    } catch {
      return this.fail(call, 'offer_failed')
    }
  }

  async answerCall(offer: IncomingCall): Promise<boolean> {
    if (this.isLive) return offer.callId === this.session.callId
    const { callId, callerId: peerId = '', callerName: peerName, type } = offer
    const call = this.begin({ ...NO_CALL, phase: 'connecting', direction: 'incoming', callId, peerId, peerName, type })
    call.key = offer
    try {
      if (!(await call.media.openMicrophone())) return this.fail(call, 'mic_denied')
      if (!(await this.connect(call, offer, 'callee'))) return this.fail(call, 'ws_failed')
      this.send(call, { type: 'accept' })
      return true
    } catch {
      return this.fail(call, 'answer_failed')
    }
  }

  /** Refuses one that isn't the call of now. */
  declineCall(offer: CallKey): Promise<void> {
    return this.#lines.giveUp(offer, 'callee')
  }

  hangUp() {
    this.end('hangup', true)
  }

  /** Makes room for the next one once its end has been read. */
  reset() {
    if (this.session.phase === 'ended') this.session = NO_CALL
  }

  showScreen(isVisible: boolean) {
    this.inCallScreenVisible = isVisible
  }

  toggleMute() {
    this.media?.toggleMute()
  }

  async toggleSpeaker() {
    const speakerOn = !this.session.speakerOn
    if (await this.placeSound(speakerOn)) this.change({ speakerOn })
  }

  async setCameraOn(isOn: boolean): Promise<boolean> {
    const { call } = this
    const isDone = (await call?.media.setCameraOn(isOn)) ?? false
    if (isOn && !isDone && call === this.call) this.missCamera()
    return isDone
  }

  async switchCamera() {
    await this.media?.switchCamera().catch(() => {})
  }

  private endForSessionChange() {
    this.end('hangup', true)
    this.session = NO_CALL
  }

  private begin(session: CallSession): Ongoing {
    const media = new CallMedia(this.#phone.calls, {
      session: () => this.session,
      change: (change) => call === this.call && this.follow(change),
      send: (message) => this.send(call, message),
      iceServers: this.#ice.load.bind(this.#ice),
      onConnected: () => call === this.call && this.activate(call),
      onFailed: () => call === this.call && this.end('connection_failed'),
      onNoCamera: () => call === this.call && this.missCamera(),
    })
    const call: Ongoing = { media, endings: [], isAccepted: false, hasOffered: false, heard: Promise.resolve() }
    // A newer app that takes over would cut it off.
    call.endings.push(this.#phone.updates.hold(), media.close.bind(media))
    this.call = call
    this.session = session
    this.elapsedSeconds = 0
    this.hasSpeakerSwitch = false
    this.#talk.become(true)
    return call
  }

  private change(change: Partial<CallSession>) {
    // A line that was never there can't be lost.
    if (change.reconnecting && this.session.phase !== 'active') return
    this.session = { ...this.session, ...change }
  }

  /** What the call itself has changed. With a picture the phone is held away from the ear. */
  private follow(change: Partial<CallSession>) {
    this.change(change)
    if (change.speakerOn && this.hasSpeakerSwitch) void this.placeSound(true)
  }

  private missCamera() {
    this.cameraFailures += 1
  }

  private async connect(call: Ongoing, key: CallKey, role: CallRole): Promise<boolean> {
    const isOurs = () => call === this.call
    const line = await this.#lines.open(key, role, isOurs, {
      onMessage: (text) => this.hear(call, readCallSignal(text)),
      onClose: () => isOurs() && this.end('connection_lost'),
    })
    if (!line) return false
    call.line = line
    call.endings.push(
      this.#phone.clock.every(PING_MS, () => this.send(call, { type: 'ping' })),
      () => line.close(),
    )
    return true
  }

  private send({ line }: Ongoing, message: object) {
    line?.send(JSON.stringify(message))
  }

  private hear(call: Ongoing, signal: CallSignal | undefined) {
    if (call !== this.call || !signal) return
    const isOutgoing = this.session.direction === 'outgoing'
    if (signal.type === 'call_end') this.end(signal.reason)
    else if (signal.type === 'call_accepted') {
      if (!isOutgoing) return
      call.isAccepted = true
      if (this.session.phase === 'ringing') this.change({ phase: 'connecting' })
      this.offerOnce(call)
    } else {
      call.heard = call.heard.then(() => this.obey(call, signal, isOutgoing))
    }
  }

  private async obey(call: Ongoing, signal: CallSignal, isOutgoing: boolean) {
    try {
      if (signal.type !== 'offer') await call.media.hear(signal)
      // Only the caller makes offers; the other side's is a wish for a new one.
      else if (isOutgoing) await call.media.offer()
      else await call.media.answer(signal.sdp)
    } catch {
      // What was agreed on before goes on.
      if (signal.type === 'offer' && !isOutgoing && this.session.phase === 'connecting')
        this.fail(call, 'answer_failed')
    }
  }

  private offerOnce(call: Ongoing) {
    if (!call.isAccepted || call.hasOffered || !call.media.isReady) return
    call.hasOffered = true
    call.media.offer().catch(() => this.fail(call, 'offer_failed'))
  }

  private activate(call: Ongoing) {
    if (this.session.phase === 'active') return this.change({ reconnecting: false })
    const { clock } = this.#phone
    const startedAt = clock.now().getTime()
    this.change({ phase: 'active' })
    call.media.tellCamera(this.session.cameraOn)
    // A page in the background gets its timers late: the clock knows better.
    const count = () => this.count(Math.floor((clock.now().getTime() - startedAt) / SECOND_MS))
    call.endings.push(clock.every(SECOND_MS, count))
    void this.findSpeaker(call)
  }

  private count(seconds: number) {
    this.elapsedSeconds = Math.max(0, seconds)
  }

  private async findSpeaker(call: Ongoing) {
    const isThere = await this.#phone.calls.hasSoundPlaces()
    if (call !== this.call || !isThere) return
    this.learnSpeaker()
    await this.placeSound(this.session.speakerOn)
  }

  private learnSpeaker() {
    this.hasSpeakerSwitch = true
  }

  private async placeSound(isLoud: boolean): Promise<boolean> {
    return (await this.media?.hearAt(isLoud ? 'loud' : 'quiet').catch(() => false)) ?? false
  }

  /** Answers false, as does every call that couldn't be had. */
  private fail(call: Ongoing, reason: string): false {
    if (call === this.call) this.end(reason, true)
    return false
  }

  /** `isOurs`: the other side doesn't know it yet. */
  private end(endReason: string, isOurs = false) {
    const { call } = this
    if (!call) return
    const isCancelled = this.session.phase === 'ringing' && this.session.direction === 'outgoing'
    if (isOurs && call.line) this.send(call, { type: isCancelled ? 'cancel' : 'end' })
    else if (isOurs && call.key)
      void this.#lines.giveUp(call.key, this.session.direction === 'outgoing' ? 'caller' : 'callee')
    this.call = undefined
    this.session = { ...this.session, phase: 'ended', endReason, reconnecting: false }
    this.#talk.become(false)
    for (const ending of call.endings) ending()
  }
}
