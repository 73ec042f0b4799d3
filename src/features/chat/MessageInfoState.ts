/*
 * Keeps the delivery and reading details of one message fresh while somebody looks at them.
 * `start` asks the server at once, then again shortly after the group's counts change or the app
 * returns to the front. Each answer lands in `info`, from which `status` and `sections` are
 * derived. Ending it or a change of session is final: `isCurrent` never becomes true again, so
 * another look needs another object.
 */
import { makeAutoObservable, observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { debounce } from '#core/async/debounce.ts'
import { endAll } from '#core/async/endAll.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/ChatMessageStatus.ts'
import { type ChatMessageInfo, type ChatReceiptPerson, messageInfo } from '#data/chat/messageInfo.ts'
import type { Platform } from '#platform/Platform.ts'

const REFRESH_MS = 250
/** The message is none of his business any more. */
const REFUSED = [401, 403, 404]

export type ReceiptSection = 'read' | 'delivered' | 'pending'

/** Who has read one message. It asks again whenever the group's own counts for it change. */
export class MessageInfoState {
  readonly message: ChatMessage
  info: ChatMessageInfo | undefined = undefined
  loading = true
  failed = false
  isCurrent = true
  readonly #statusNow: () => ChatMessageStatus | undefined
  readonly #api: ChatApi
  readonly #session: AuthService
  readonly #phone: Platform
  readonly #loads: RunOnceMore

  constructor(app: App, message: ChatMessage, statusNow: () => ChatMessageStatus | undefined) {
    this.message = message
    this.#statusNow = statusNow
    this.#api = app.get(ChatApi)
    this.#session = app.session
    this.#phone = app.platform
    // Must come before the next line: `autoBind` ties `load` to this object, and it is handed over
    // there as a bare function.
    makeAutoObservable(this, { message: false, info: observableRef, start: false }, { autoBind: true })
    this.#loads = new RunOnceMore(this.load, 0, app.platform.clock)
  }

  /**
   * The group's own count stands in until the first answer, and again if a refusal clears it.
   */
  get status(): ChatMessageStatus | undefined {
    return this.info?.status ?? this.#statusNow()
  }

  /**
   * Somebody with both times counts as read, with only `deliveredAt` as delivered, with neither as
   * pending. Before the first answer all three lists are empty.
   */
  get sections(): Readonly<Record<ReceiptSection, readonly ChatReceiptPerson[]>> {
    const people = this.info?.recipients ?? []
    return {
      read: people.filter(({ readAt }) => readAt),
      delivered: people.filter(({ readAt, deliveredAt }) => deliveredAt && !readAt),
      pending: people.filter(({ deliveredAt }) => !deliveredAt),
    }
  }

  start(): () => void {
    const { lifecycle, clock } = this.#phone
    const isFront = () => lifecycle.state === 'front'
    // Changes that come close together lead to one request. The front is checked again when the
    // delay is over, as the app may have gone to the back meanwhile.
    const refreshSoon = debounce(REFRESH_MS, () => isFront() && void this.refresh(), clock)
    const endings = [
      refreshSoon.cancel,
      this.leave,
      lifecycle.onChange((state) => state === 'front' && refreshSoon()),
      this.#session.onChange(this.leave),
      reaction(
        () => signatureOf(this.#statusNow()),
        (signature) => signature && isFront() && refreshSoon(),
      ),
    ]
    void this.refresh()
    return endAll(endings)
  }

  refresh(): Promise<void> {
    return this.#loads.ask()
  }

  private async load() {
    if (!this.isCurrent) return
    runInAction(() => {
      this.loading = true
      this.failed = false
    })
    const { groupId, id } = this.message
    const { value, status } = await messageInfo(this.#api, groupId, id)
    // The user may have left during the request; a late answer must not bring back what `leave`
    // cleared.
    if (!this.isCurrent) return
    runInAction(() => {
      this.loading = false
      this.failed = !value
      // A refusal such as 403 clears the details, while a failure such as 500 keeps the last ones
      // beside `failed`.
      if (value || REFUSED.includes(status)) this.info = value
    })
  }

  private leave() {
    this.isCurrent = false
    this.info = undefined
  }
}

/**
 * A string, so that a new status object with equal counts starts nothing: 5 recipients, 3
 * delivered and 1 read give `true/5/3/1` for a tracked message, and only a different string asks
 * again.
 */
const signatureOf = (status: ChatMessageStatus | undefined) =>
  status && [status.tracked, status.recipientCount, status.deliveredCount, status.readCount].join('/')
