import { parseJson } from '#core/json/parseJson.ts'
import { type CallWords, readIncomingCall, type TappedCall } from '#data/chat/calls/callNotice.ts'
import { callSocketUri } from '#data/chat/calls/callSocketUri.ts'
import { sayOnLine } from '#data/chat/calls/openLine.ts'
import { CALL_WORDS, callHostOf, TAPPED_CALL } from '#data/chat/push/pushBox.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { Platform } from '#platform/Platform.ts'
import type { WorkerScope } from './workerScope.ts'

type Data = Readonly<Record<string, unknown>>
type Options = NotificationOptions & {
  actions?: { action: string; title: string }[]
  vibrate?: readonly number[]
}

interface CallPhone {
  readonly worker: Pick<WorkerScope, 'registration'>
  readonly box: Box
  readonly sockets: Platform['sockets']
  readonly clock: Platform['clock']
  readonly serverUrl: string
  /** As they lie on the phone. A token that has run out can't be renewed here. */
  readonly credentials: () => Promise<{ readonly token: string; readonly deviceId: string }>
  /** Of the session to which they belong. */
  readonly stamp: () => Promise<string | undefined>
}

/** Until a page of the app has left its own. */
const ENGLISH: CallWords = {
  accept: 'Accept',
  decline: 'Decline',
  incomingCall: 'Incoming call',
  missedCall: 'Missed call',
}
const BUZZ = [700, 300, 700, 1300, 700, 300, 700]

const tagOf = (data: Data) => `call ${data.call_id ?? ''}`

/** Somebody calls, and the app isn't on the screen. */
export class CallNotices {
  private readonly phone: CallPhone

  constructor(phone: CallPhone) {
    this.phone = phone
  }

  /** `isSeen`: the app is on the screen, and rings there. */
  async arrived(data: Data, isSeen: boolean): Promise<void> {
    if (data.kind === 'incoming_call') {
      if (!isSeen && data.call_id) await this.ring(data)
    } else if (data.kind === 'missed_call') await this.miss(data)
    else await this.end(data)
  }

  /** The user has tapped it, or one of its buttons. Answers whether the app is to come up. */
  async tapped({ data, timestamp }: Pick<Notification, 'data'> & { timestamp?: number }, action: string) {
    if (data.kind !== 'incoming_call') return true
    if (action === 'decline') {
      await this.decline(data)
      return false
    }
    const tapped: TappedCall = { data, isAccepted: action === 'accept', at: timestamp ?? Date.now() }
    await this.phone.box.put(TAPPED_CALL, JSON.stringify(tapped))
    return true
  }

  private async ring(data: Data) {
    // Pushes may overtake each other: one that is over already doesn't ring any more.
    if ((await this.shown(data)).length > 0) return
    const words = await this.words()
    await this.show(String(data.caller_name || 'Brevanto'), {
      body: words.incomingCall,
      data,
      tag: tagOf(data),
      requireInteraction: true,
      vibrate: BUZZ,
      timestamp: Date.now(),
      actions: [
        { action: 'accept', title: words.accept },
        { action: 'decline', title: words.decline },
      ],
    } as Options)
  }

  /** In place of the one that rings: a browser wants to see something for each push. */
  private async miss(data: Data) {
    const { missedCall } = await this.words()
    await this.show(String(data.caller_name || missedCall), { body: missedCall, data, tag: tagOf(data) })
  }

  /** Only this call's; all that ring when the server names none. */
  private async end(data: Data) {
    const all = await this.shown(data)
    for (const notification of all) if (notification.data?.kind === 'incoming_call') notification.close()
  }

  private async decline(data: Data) {
    const { sockets, clock, serverUrl, credentials, stamp, box } = this.phone
    const callHost = await callHostOf(box, await stamp())
    const caller = { serverUrl, callHost, ...(await credentials()) }
    const address = callSocketUri(readIncomingCall(data, 'type'), 'callee', caller)
    await sayOnLine({ sockets, clock }, address, 'decline')
  }

  private shown = (data: Data) =>
    this.phone.worker.registration.getNotifications(data.call_id ? { tag: tagOf(data) } : {})

  private show = (title: string, options: Options) =>
    this.phone.worker.registration.showNotification(title, { icon: '/icon-192.png', ...options })

  private async words(): Promise<CallWords> {
    const words = await this.phone.box.get(CALL_WORDS)
    return { ...ENGLISH, ...(parseJson(String(words ?? '{}')) as Partial<CallWords>) }
  }
}
