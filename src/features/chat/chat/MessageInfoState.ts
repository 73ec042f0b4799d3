/*
 * Loads the receipts of one message, divides its recipients into lists and keeps them fresh while
 * the app is in front. Loads go through RunOnceMore into one Load, and the getters derive what
 * they answer from its value. Nothing is fetched until `start` or `load` is called, and the
 * function that `start` answers must be called to end the watching.
 */
import { reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { debounce } from '#core/async/debounce.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load } from '#core/async/Load.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { makeState } from '#core/makeState.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/chat/ChatMessageStatus.ts'
import { type ChatMessageInfo, type ChatReceiptPerson, messageInfo } from '#data/chat/chat/messageInfo.ts'
import type { Platform } from '#platform/Platform.ts'

const REFRESH_MS = 250
/** The message is none of his business any more. */
const REFUSED = [401, 403, 404]

export type ReceiptSection = 'read' | 'delivered' | 'pending'

/** Who has read one message. It asks again whenever the group's own counts for it change. */
export class MessageInfoState {
  /** null: refused. */
  readonly #info: Load<ChatMessageInfo | null>
  readonly #loads: RunOnceMore
  readonly #statusNow: () => ChatMessageStatus | undefined
  readonly #phone: Platform

  constructor(app: App, { groupId, id }: ChatMessage, statusNow: () => ChatMessageStatus | undefined) {
    this.#statusNow = statusNow
    this.#phone = app.platform
    this.#info = new Load(app, async () => {
      const { value, status } = await messageInfo(app.get(ChatApi), groupId, id)
      // There are three outcomes. A value replaces the old one; a 404 gives null, which takes the
      // lists away; a 500 gives undefined, which counts as a failure and leaves the earlier lists
      // standing.
      return value ?? (REFUSED.includes(status) ? null : undefined)
    })
    this.#loads = new RunOnceMore(this.#info.load, 0, app.platform.clock)
    makeState(this, { start: false })
  }

  get value(): ChatMessageInfo | undefined {
    return this.#info.value ?? undefined
  }

  get readAt(): Date | undefined {
    return this.#info.readAt
  }

  get isLoading(): boolean {
    return this.#info.isLoading
  }

  /**
   * To the Load a refusal is a finished load with null as its value, so it has to be counted as a
   * failure here.
   */
  get hasFailed(): boolean {
    return this.#info.hasFailed || this.#info.value === null
  }

  get status(): ChatMessageStatus | undefined {
    return this.value?.status ?? this.#statusNow()
  }

  /**
   * Someone who has read the message is left out of `delivered`: with A read and delivered, B
   * delivered and C neither, the lists are A, B and C.
   */
  get sections(): Readonly<Record<ReceiptSection, readonly ChatReceiptPerson[]>> {
    const people = this.value?.recipients ?? []
    return {
      read: people.filter(({ readAt }) => readAt),
      delivered: people.filter(({ readAt, deliveredAt }) => deliveredAt && !readAt),
      pending: people.filter(({ deliveredAt }) => !deliveredAt),
    }
  }

  start(): () => void {
    const { lifecycle, clock } = this.#phone
    const isFront = () => lifecycle.state === 'front'
    // Checked again when the delay ends, as the app may have left the front within those 250 ms.
    const loadSoon = debounce(REFRESH_MS, () => isFront() && void this.load(), clock)
    void this.load()
    // A reaction doesn't fire for its first value, hence the direct load above. Changes that come
    // while the app is in the back are passed over, and the load on return to the front makes up
    // for them.
    return endAll([
      loadSoon.cancel,
      this.#info.stop,
      lifecycle.onChange((state) => state === 'front' && loadSoon()),
      reaction(
        () => signatureOf(this.#statusNow()),
        (signature) => signature && isFront() && loadSoon(),
      ),
    ])
  }

  load(): Promise<void> {
    return this.#loads.ask()
  }
}

/**
 * A string is compared by content, so a new status object with the same counts, such as
 * 'true/5/3/1', starts no load.
 */
const signatureOf = (status: ChatMessageStatus | undefined) =>
  status && [status.tracked, status.recipientCount, status.deliveredCount, status.readCount].join('/')
