import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { plainText } from '#core/text/plainText.ts'
import { isOlderVersion } from '#core/update/versions.ts'
import { PUSH_OWNER, PUSH_TAP } from '#data/chat/push/pushBox.ts'
import { isCallPush, pushKind } from '#data/chat/push/pushKind.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { PushMessage } from '#platform/push/Push.ts'
import type { PushToWindow } from '#platform/push/workerMessages.ts'
import type { CallNotices } from './CallNotices.ts'
import type { AppWindow, WorkerScope } from './workerScope.ts'

type Options = NotificationOptions & { vibrate?: readonly number[] }
type Data = PushMessage['data']

/** A page that is still loading sees the app, and hears nothing yet. */
const ANSWER_MS = 1000
const SAME_WORDS_MS = 1_800_000
const SHOWN = 'shown '
/** Phones show 20 to 50 notifications of one app, and drop what comes then without a word: a call as well. */
const MOST_AT_ONCE = 15
const BUZZ = [200, 100, 200]
const KINDS: Readonly<Record<ReturnType<typeof pushKind>, Options>> = {
  standard: {},
  alert: { vibrate: BUZZ },
  critical: { vibrate: BUZZ, requireInteraction: true },
  silent: { silent: true },
}

interface Phone {
  readonly calls: CallNotices
  readonly worker: Pick<WorkerScope, 'registration' | 'clients'>
  readonly box: Box
  readonly clock: Pick<Clock, 'wait'>
  /** Who is signed in, as "tenant/user". */
  readonly owner: () => Promise<string | undefined>
  readonly installedVersion: string
}

/** Shows what the server sends while the app isn't on the screen, and brings the app up at a tap. */
export class PushNotices {
  private readonly phone: Phone
  private readonly turns = new KeyedQueue()

  constructor(phone: Phone) {
    this.phone = phone
  }

  /** Whoever sees the app decides there. The other windows hear of it too, for their lists. */
  async arrived(push: PushMessage): Promise<void> {
    const windows = await this.windows()
    const seen = windows.find(({ focused }) => focused) ?? windows.find(isVisible)
    for (const window of windows) if (window !== seen) tell(window, { push, mayShow: false })
    const isHeard = seen !== undefined && (await this.isHeard(seen, push))
    if (isCallPush(push.data)) await this.ring(push.data, isHeard)
    else if (!isHeard) await this.show(push)
  }

  /** One after the other: two with the same words give one notification, however close they come. */
  show = (push: PushMessage): Promise<void> => this.turns.run('show', () => this.showNext(push))

  /** `action`: which of its buttons; "" for the notification itself. */
  async tapped(notification: Pick<Notification, 'data' | 'close'>, action = ''): Promise<void> {
    notification.close()
    const { data } = notification
    if (!isCallPush(data)) await this.phone.box.put(PUSH_TAP, JSON.stringify(data))
    else if (!(await this.phone.calls.tapped(notification, action))) return
    const windows = await this.windows()
    const window = windows.find(isVisible) ?? windows[0]
    if (!window) return void (await this.phone.worker.clients.openWindow('/'))
    tell(window, { tap: true })
    await window.focus()
  }

  private async isHeard(window: AppWindow, push: PushMessage): Promise<boolean> {
    const { port1, port2 } = new MessageChannel()
    const answer = new Promise<boolean>((end) => {
      port1.onmessage = () => end(true)
      void this.phone.clock.wait(ANSWER_MS).then(() => end(false))
    })
    tell(window, { push, mayShow: true }, port2)
    const isHeard = await answer
    port1.close()
    return isHeard
  }

  private async showNext({ id, title = 'Brevanto', body = '', data }: PushMessage): Promise<void> {
    const { worker } = this.phone
    if (this.isForNobody(data) || !(await this.isForOwner())) return
    if (await this.wasShown(`${title}_${body}`)) return
    await this.makeRoom()
    await worker.registration.showNotification(plainText(title), {
      ...KINDS[pushKind(data)],
      body: plainText(body),
      data,
      icon: '/icon-192.png',
      // The same tag would put one message in the place of another.
      tag: id || crypto.randomUUID(),
    })
  }

  /** The oldest go, but no call. What they told stands in the app. */
  private async makeRoom() {
    const all: (Notification & { readonly timestamp?: number })[] =
      await this.phone.worker.registration.getNotifications()
    // A browser lists them in no order.
    const oldestFirst = all.sort((a, b) => (a.timestamp ?? 0) - (b.timestamp ?? 0))
    const tooMany = Math.max(0, all.length - MOST_AT_ONCE + 1)
    for (const notice of oldestFirst.filter(({ data }) => !isCallPush(data ?? {})).slice(0, tooMany)) notice.close()
  }

  private async ring(data: Data, isSeen: boolean) {
    if (await this.isForOwner()) await this.phone.calls.arrived(data, isSeen)
  }

  /** The phone may still have the token of somebody whose session ended before the app could drop it. */
  private async isForOwner(): Promise<boolean> {
    const owner = await this.phone.owner()
    return owner !== undefined && (await this.phone.box.get(PUSH_OWNER)) === owner
  }

  private isForNobody(data: Data): boolean {
    if (isCallPush(data) || String(data.type).trim() === 'app_config_changed') return true
    const version = typeof data.target_version === 'string' ? data.target_version.trim() : ''
    return data.type === 'app_update' && version !== '' && !isOlderVersion(this.phone.installedVersion, version)
  }

  private async wasShown(words: string): Promise<boolean> {
    const { box } = this.phone
    const now = Date.now()
    const shown = await box.withPrefix(SHOWN)
    const old = shown.filter(([, at]) => Math.abs(now - Number(at)) >= SAME_WORDS_MS).map(([key]) => key)
    const key = SHOWN + (await sha256(words))
    if (shown.some(([one]) => one === key) && !old.includes(key)) return true
    await box.putAll({ ...Object.fromEntries(old.map((one) => [one, undefined])), [key]: String(now) })
    return false
  }

  private windows = () => this.phone.worker.clients.matchAll({ type: 'window', includeUncontrolled: true })
}

const isVisible = ({ visibilityState }: AppWindow) => visibilityState === 'visible'

const tell = (window: AppWindow, message: PushToWindow, ...ports: MessagePort[]) => window.postMessage(message, ports)
