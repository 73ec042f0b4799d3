import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { InApp } from '#core/InApp.ts'
import { PushChatActivity } from '#data/chat/chat/PushChatActivity.ts'
import { NotificationService } from '#data/chat/notifications/NotificationService.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { type LastCall, LogoutService } from '#data/people/account/LogoutService.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Platform } from '#platform/Platform.ts'
import type { PushMessage } from '#platform/push/Push.ts'
import { PushChatVisibility } from './PushChatVisibility.ts'
import { CALL_HOST, CALL_WORDS, PUSH_OWNER, PUSH_TAP, pushBox, takeTap } from './pushBox.ts'
import { isCallPush, isCashPush, isChatPush } from './pushKind.ts'

/** "permission": nobody has been asked yet. "retry": the server doesn't know this phone. */
export type PushStatus = 'unsupported' | 'denied' | 'permission' | 'ready' | 'retry'

/** What other work does with pushes. */
interface PushHandlers {
  /** Leads to the place that a tapped notification means. */
  tap?: (data: Readonly<Record<string, unknown>>) => void
  call?: (message: PushMessage) => void
  /** There is one more notification, for lists and badges. */
  notification?: () => void
}

const AGAIN_AFTER_MS = [2000, 4000]
const SAME_MESSAGE_MS = 60_000

/** Lets the server reach this phone for whoever is signed in, and deals with what it sends while the app is open. */
export class FCMService extends InApp {
  readonly handlers: PushHandlers = {}
  private readonly phone: Platform
  private readonly box: Box
  private readonly session = this.app.session
  private readonly server = this.app.get(NotificationService)
  private readonly config = this.app.get(AppConfigService)
  private readonly activity = this.app.get(PushChatActivity)
  private readonly visibility = this.app.get(PushChatVisibility)
  private readonly cash = this.app.get(CashNews)
  private readonly registering = new SingleFlight<number, boolean>()
  private readonly handled = new Set<string>()
  private token: string | undefined
  /** The session for which the server knows the token. */
  private registeredIn: number | undefined
  private isListening = false

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    this.box = pushBox(app.platform.boxes)
    this.session.onChange(() => void this.silence())
    app.get(LogoutService).beforeLeaving(this.unregister)
    this.phone.connectivity.onChange((kind) => kind !== 'none' && this.start().catch(() => {}))
  }

  /** Hears what is sent from now on, and follows the tap that has brought the app up. */
  async listen(): Promise<void> {
    if (!this.isListening) {
      this.isListening = true
      await this.phone.push.listen({ onMessage: this.hear, onTap: () => this.followTap().catch(() => {}) })
    }
    await this.followTap()
  }

  /** With each session, and when the network is back. Asks nobody for a permission. */
  async start(): Promise<void> {
    await this.listen()
    if (this.registeredIn === this.session.generation) return
    const { push } = this.phone
    if ((await push.permission()) === 'granted' && (await push.supported())) await this.register()
  }

  /** Ends what this phone hears and shows for anybody but the one who is signed in. */
  async silence(): Promise<void> {
    await this.phone.locks.exclusive('push', this.dropOther).catch(() => {})
  }

  /** Whether the server knows this phone, as it stands: nothing is asked or tried. */
  async isReached(): Promise<boolean> {
    return this.registeredIn === this.session.generation && (await this.phone.push.permission()) === 'granted'
  }

  async status(): Promise<PushStatus> {
    try {
      const { push, updates } = this.phone
      // On a first visit the part of the app that hears notifications comes after the home, and may still be on its way.
      if (!(await push.supported())) await updates.look()
      if (!(await push.supported())) return 'unsupported'
      const permission = await push.permission()
      if (permission !== 'granted') return permission === 'denied' ? 'denied' : 'permission'
      return this.registeredIn === this.session.generation || (await this.register()) ? 'ready' : 'retry'
    } catch {
      return 'retry'
    }
  }

  /** Asks the user, so call it from his tap. Answers whether he is reached from now on. */
  async enable(): Promise<boolean> {
    try {
      return (await this.phone.push.ask()) === 'granted' && (await this.register())
    } catch {
      return false
    }
  }

  /** Tells the server where this person is reached. What ends in another session than it began in counts for nothing. */
  register(): Promise<boolean> {
    const { generation } = this.session
    return this.registering.run(generation, () => this.tryToRegister(generation).catch(() => false))
  }

  private async tryToRegister(generation: number): Promise<boolean> {
    this.registeredIn = undefined
    const token = await this.phone.locks.exclusive('push', this.ownToken)
    if (!token) return false
    const device = { token, deviceId: await this.phone.device.deviceId(), appVersion: this.phone.device.appVersion }
    for (const pause of [...AGAIN_AFTER_MS, undefined]) {
      const isKept = await this.server.registerDevice(device, generation)
      if (generation !== this.session.generation) return false
      if (isKept) {
        this.registeredIn = generation
        return true
      }
      if (pause) await this.phone.clock.wait(pause)
    }
    return false
  }

  private readonly ownToken = async (): Promise<string | undefined> => {
    await this.dropOther()
    const { owner } = this.session
    this.token = owner && (await this.phone.push.token())
    if (owner && this.token) await this.box.put(PUSH_OWNER, owner)
    return this.token
  }

  /** Under a token that somebody else had, this phone would go on hearing what is meant for him. */
  private readonly dropOther = async (): Promise<void> => {
    if ((await this.box.get(PUSH_OWNER)) === this.session.owner) return
    // From here on the service worker shows nothing, whatever becomes of the token.
    // The words belong to nobody, and the host may be the new session's already.
    const kept = await Promise.all([CALL_WORDS, CALL_HOST].map(async (key) => [key, await this.box.get(key)]))
    await this.box.clear()
    await this.box.putAll(Object.fromEntries(kept))
    await Promise.allSettled([this.phone.push.deleteToken(), this.phone.push.clear()])
  }

  private readonly unregister = (): LastCall | undefined => {
    const { token } = this
    this.token = undefined
    return token === undefined ? undefined : this.server.unregistering(token)
  }

  private readonly hear = (message: PushMessage, mayShow: boolean) => {
    const { id, data } = message
    if (!this.session.owner || this.handled.has(id)) return
    if (id) {
      this.handled.add(id)
      this.phone.clock.after(SAME_MESSAGE_MS, () => this.handled.delete(id))
    }
    if (this.config.onPush(data)) return
    if (isCallPush(data)) return this.handlers.call?.(message)
    if (isChatPush(data)) {
      this.activity.raise()
      if (this.visibility.isVisible(data.group_id)) return
    }
    if (isCashPush(data)) this.cash.raise()
    if (mayShow) void this.phone.push.show(message).catch(() => {})
    this.handlers.notification?.()
  }

  private readonly followTap = async (): Promise<void> => {
    const data = await takeTap(this.app, PUSH_TAP)
    if (data) this.handlers.tap?.(JSON.parse(data))
  }
}
