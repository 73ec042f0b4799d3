/*
 * Runs a live help session between the user and an agent: it opens the session on the server,
 * keeps a line to the agent, and shares pictures of the screen while consent, line and app state
 * allow it. startSession leads through start to enter, which puts up the line; what comes over it
 * goes through hear to obey, which changes the state or calls the hand. What the user writes is
 * first kept in messages as waiting and leaves through deliver. finish takes down what enter
 * built, and leaves the messages to be read until empty clears them.
 */
import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { LiveLine } from '#core/server/LiveLine.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { Platform } from '#platform/Platform.ts'
import { ScreenFrames } from './ScreenFrames.ts'
import { type SupportAttachment, supportAttachmentJson } from './SupportAttachment.ts'
import type { SupportChatMessage } from './SupportChatMessage.ts'
import { type ScreenPoint, SupportPointerController } from './SupportPointerController.ts'
import { type OpenedSession, SupportSessions, type SupportStartResult } from './SupportSessions.ts'
import { SupportUploads } from './SupportUploads.ts'
import { readSupportSignal, type SupportSignal } from './supportSignals.ts'
import { sessionTexts } from './texts/index.ts'

interface Consents {
  /** The agent sees the screen. */
  readonly screen: boolean
  /** He points, scrolls and goes back. */
  readonly control: boolean
}

/** What an agent may do in the app. He presses nothing. */
export interface AgentHand {
  /** Moves the list that lies there, while `isAllowed`. */
  swipe(from: ScreenPoint, to: ScreenPoint, ms: number, isAllowed: () => boolean): void
  /** false: there was nowhere to go, or the page doesn't let him. */
  back(): boolean
}

const SAY_SO_AFTER_MS = 30_000

/** The one live-help session of this phone. It goes on while the user moves through the app. */
export class SupportService extends InApp {
  session: OpenedSession | undefined = undefined
  isStarting = false
  /**
   * Stays true after finish until empty, so the chat can still be shown as over.
   */
  ended = false
  screenConsent = false
  /**
   * Never true without screenConsent: setConsent joins the two, and finish drops both.
   */
  controlConsent = false
  /** The agent has asked for it, and the user hasn't answered. */
  controlRequested = false
  agentJoined = false
  agentName = ''
  /** The line has been down for long. */
  stillReconnecting = false
  /**
   * Replaced as a whole and never changed in place, because only the reference is observed.
   */
  messages: readonly SupportChatMessage[] = []
  readonly pointer: SupportPointerController
  /** Set by whoever shows the app. */
  hand: AgentHand | undefined
  private line: LiveLine | undefined = undefined
  private isInFront: boolean
  readonly #phone: Platform
  readonly #sessions = this.app.get(SupportSessions)
  readonly #uploads = this.app.get(SupportUploads)
  readonly #frames: ScreenFrames
  #starting: Promise<SupportStartResult> | undefined
  #endings: (() => void)[] = []
  /**
   * The last message id given. empty leaves it alone, so ids don't repeat from one session to the
   * next.
   */
  #made = 0

  constructor(app: App) {
    super(app)
    this.#phone = app.platform
    this.pointer = new SupportPointerController(app.platform.clock)
    this.isInFront = app.platform.lifecycle.state === 'front'
    this.#frames = new ScreenFrames(app.platform, {
      send: (picture) => this.line?.sendBytes(picture),
      onGivenUp: () => this.note(this.#t.notSupported),
    })
    makeState<this, 'line'>(this, {
      session: observableRef,
      messages: observableRef,
      line: observableRef,
      pointer: false,
      hand: false,
    })
    reaction(
      () => this.isSharing,
      (isOn) => this.#frames.share(isOn),
    )
    app.session.onChange(this.endForSessionChange)
    app.platform.lifecycle.onChange(this.noticeFront)
    app.platform.connectivity.onChange((kind) => (kind === 'none' ? this.line?.lose() : this.line?.reconnectNow()))
  }

  get connected(): boolean {
    return this.line?.connected ?? false
  }

  private get isSharing(): boolean {
    return this.screenConsent && this.connected && this.isInFront
  }

  /** A second tap waits for the same session. */
  startSession(): Promise<SupportStartResult> {
    // The promise is kept only while a start runs. A call after that starts anew, and start then
    // ends the session that is open.
    this.#starting ??= this.start().finally(() => {
      this.#starting = undefined
    })
    return this.#starting
  }

  /** `notifyServer`: it doesn't know yet. */
  endSession(notifyServer = true) {
    this.finish(notifyServer)
  }

  /** Whoever doesn't see the screen can't point on it. */
  setConsent({ screen, control }: Consents) {
    this.screenConsent = screen
    this.controlConsent = screen && control
    if (this.controlConsent) this.controlRequested = false
    else this.pointer.clear()
    // Sent after both values are set, since the message is built from the fields.
    this.tellConsent()
    if (screen) this.#frames.startAnew()
  }

  allowControl() {
    this.setConsent({ screen: true, control: true })
  }

  denyControlRequest() {
    this.controlRequested = false
  }

  sendChat(text: string) {
    if (text.trim()) this.say(text, [])
  }

  /** false: it couldn't be uploaded, and stands nowhere. */
  async sendAttachment(file: File): Promise<boolean> {
    const { session } = this
    if (!session) return false
    const attachment = await this.#uploads.upload(file)
    // The session may have ended or been replaced during the upload, and the file must not land in
    // the next chat.
    if (!attachment || session !== this.session) return false
    this.say('', [attachment])
    return true
  }

  private async start(): Promise<SupportStartResult> {
    // The old session is ended before a new one is opened, so there is one at a time.
    this.finish(true)
    this.empty()
    this.become(true)
    const opened = await this.#sessions.open()
    this.become(false)
    if (typeof opened === 'string') return opened
    // Whoever asked may have signed out during open. endForSessionChange found no session to end
    // then, so the new one is ended here.
    if (!opened.isOurs()) {
      void this.#sessions.end(opened)
      return 'server'
    }
    this.enter(opened)
    return 'ok'
  }

  /**
   * A method of its own, because what follows an await no longer runs inside the MobX action that
   * began it.
   */
  private become(isStarting: boolean) {
    this.isStarting = isStarting
  }

  private enter(session: OpenedSession) {
    this.session = session
    const line = new LiveLine(this.app, {
      path: '/support/ws',
      query: { session_id: session.id },
      pauses: [1, 2, 4, 8, 10],
      pingSeconds: 25,
      onConnect: this.greet,
      onText: this.hear,
    })
    // greet sends through this.line, so it is set before connect can lead to it.
    this.line = line
    // Holds the cancel of the latest countdown; the ending below calls it through a closure, so it
    // stops the one that runs then.
    let cancelNotice = () => {}
    const watchLine = reaction(
      () => line.connected,
      (isUp) => {
        cancelNotice()
        this.noticeDown(false)
        if (!isUp) cancelNotice = this.#phone.clock.after(SAY_SO_AFTER_MS, () => this.noticeDown(true))
      },
      { fireImmediately: true },
    )
    // A newer app that takes over would end it.
    this.#endings = [watchLine, () => cancelNotice(), () => line.close(), this.#phone.updates.hold()]
    void line.connect()
  }

  private noticeDown(isLong: boolean) {
    this.stillReconnecting = isLong
  }

  private noticeFront(state: 'front' | 'hidden') {
    this.isInFront = state === 'front'
    if (this.isInFront) this.line?.reconnectNow()
  }

  /** First what he may, also that he may nothing any more; then what was written meanwhile. */
  private greet() {
    this.tellConsent()
    this.deliver()
  }

  /**
   * Without a line nothing goes out, and greet tells the state of then on the next connect.
   */
  private tellConsent() {
    this.line?.send({ type: 'consent', data: { screen: this.screenConsent, control: this.controlConsent } })
  }

  private say(text: string, attachments: readonly SupportAttachment[]) {
    this.add({ fromAgent: false, sender: 'You', text, attachments, isWaiting: true })
    this.deliver()
  }

  /**
   * Walks the messages in order and stops sending at the first failure. If First can't go, Second
   * isn't tried and both stay waiting, so nothing overtakes; lines already sent are left as they
   * are.
   */
  private deliver() {
    let isFree = this.connected
    this.messages = this.messages.map((message) => {
      if (!message.isWaiting || !isFree) return message
      const attachments = message.attachments.map(supportAttachmentJson)
      const data = { text: message.text, ...(attachments.length > 0 && { attachments }) }
      isFree = this.line?.send({ type: 'chat', data, from: 'You', role: 'user' }) ?? false
      return isFree ? { ...message, isWaiting: false } : message
    })
  }

  private add(message: Partial<SupportChatMessage> & Pick<SupportChatMessage, 'sender' | 'text'>) {
    this.#made += 1
    const usual = { id: this.#made, fromAgent: true, isSystem: false, attachments: [], isWaiting: false }
    this.messages = [...this.messages, { ...usual, ...message }]
  }

  /**
   * fromAgent stays true here, so isSystem has to be asked first.
   */
  private note(text: string) {
    this.add({ sender: 'System', text, isSystem: true })
  }

  get #t() {
    return this.app.get(Bhasha).of(sessionTexts)
  }

  private hear(text: string) {
    const signal = readSupportSignal(text)
    if (signal) this.obey(signal)
  }

  private obey(signal: SupportSignal) {
    switch (signal.type) {
      case 'agent_joined':
        this.agentJoined = true
        this.agentName = signal.name
        return this.note(this.#t.joined(signal.name || this.#t.agent))
      case 'agent_left':
        this.agentJoined = false
        this.controlRequested = false
        this.pointer.clear()
        return this.note(this.#t.left)
      case 'control_tap':
        if (this.controlConsent) this.pointer.show(signal.at)
        return
      case 'control_swipe':
        if (!this.controlConsent) return
        this.pointer.show(signal.to)
        // The consent is read anew at each call, so a swipe under way can stop when it is taken
        // back.
        return this.hand?.swipe(signal.from, signal.to, signal.ms, () => this.controlConsent)
      case 'control_back':
        if (this.controlConsent && this.hand?.back()) this.note(this.#t.wentBack)
        return
      case 'control_request':
        if (this.controlConsent) return
        this.controlRequested = true
        return this.note(this.#t.asksForControl)
      case 'chat':
        return this.add({ ...signal, sender: signal.from ?? this.agentName })
      case 'session_ended':
        // finish keeps the messages, so this note stays to be read. The server knows of the end
        // and gets no answer.
        this.note(this.#t.ended)
        return this.finish(false)
    }
  }

  /** The next person on this phone is none whom the agent may see, or who may read what was written. */
  private endForSessionChange() {
    // In this order: finish sets ended, and empty takes it back, so the next user sees no ended
    // session.
    this.finish(true)
    this.empty()
  }

  private finish(isNews: boolean) {
    const { session } = this
    if (!session) return
    // Has to go before the endings close the line.
    if (isNews) this.line?.send({ type: 'end_session' })
    this.session = undefined
    this.ended = true
    this.screenConsent = false
    this.controlConsent = false
    this.controlRequested = false
    this.agentJoined = false
    this.stillReconnecting = false
    this.pointer.clear()
    endAll(this.#endings)()
    this.#endings = []
    this.line = undefined
    // Told by request as well, which also works when the line is down.
    if (isNews) void this.#sessions.end(session)
  }

  private empty() {
    this.ended = false
    this.agentName = ''
    this.messages = []
    this.#frames.startAnew()
  }
}
