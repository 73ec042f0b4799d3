import { runInAction } from 'mobx'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const MOST_PAGES = 10
const AFTER_FAILURE_MS = 1000
/** What was read before shows where one is. */
const BEFORE_UNREAD = 10

/** So many of a group's newest messages reach back to where one has stopped reading. */
export const reachOfUnread = ({ unread, lastSeq, lastReadSeq }: ChatGroup): number =>
  unread > 0 ? lastSeq - lastReadSeq + BEFORE_UNREAD : 0

/** Where one has stopped reading. It is looked for further back than the first page, which holds fifty messages. */
export class UnreadPlace {
  /** Whether the search has ended; until then nothing is called unread. */
  isKnown = false
  private after: number | undefined
  readonly #group: ChatGroup
  readonly #chat: ChatGroupController
  readonly #clock: Clock

  constructor(group: ChatGroup, chat: ChatGroupController, clock: Clock) {
    this.#group = group
    this.#chat = chat
    this.#clock = clock
    // The list of chats may be older than the last messages: what it doesn't know yet is unread as well.
    const { unread, lastReadSeq, lastSeq } = group
    this.after = unread > 0 ? lastReadSeq : Math.max(lastReadSeq, lastSeq) || undefined
    makeState(this)
  }

  /** Whether some of what came after it is here. */
  get hasBegun(): boolean {
    return this.after !== undefined && this.#chat.highestSeq > this.after
  }

  /** Whether all that the list of chats calls unread is here. */
  get isHeld(): boolean {
    const { unread, lastReadSeq, lastSeq } = this.#group
    return unread > 0 && this.#chat.highestSeq >= lastSeq && this.reaches(lastReadSeq)
  }

  get first(): { readonly message: ChatMessage; readonly count: number } | undefined {
    const { after } = this
    if (after === undefined || !this.isKnown) return undefined
    const unread = this.#chat.visibleMessages.filter((message) => message.seq > after && this.#isOthers(message))
    const message = unread[0]
    if (!message) return undefined
    const isWhole = this.reaches(after) || !this.#chat.hasMore
    return { message, count: isWhole ? unread.length : Math.max(unread.length, this.#group.unread) }
  }

  /** Loads older pages until the first unread message is there. Answers whether there is one. */
  async find(isStillWanted: () => boolean): Promise<boolean> {
    const { after } = this
    if (after === undefined) return false
    for (let page = 0; page < MOST_PAGES && !this.reaches(after) && this.#chat.hasMore && isStillWanted(); page++) {
      // One page that is lost on a bad line would make him begin in the middle.
      if (!(await this.#chat.loadOlder())) await this.#clock.wait(AFTER_FAILURE_MS)
    }
    runInAction(() => {
      this.isKnown = true
      // What comes from now on comes before his eyes.
      if (!this.first) this.forget()
    })
    return this.first !== undefined
  }

  /** Whoever writes has read. */
  forget() {
    this.after = undefined
  }

  private reaches(seq: number): boolean {
    const oldest = this.#chat.visibleMessages.find((message) => message.seq > 0)
    return oldest !== undefined && oldest.seq <= seq + 1
  }

  /** The server itself tells the group what he has done: that is no news to him. */
  readonly #isOthers = ({ hidden, senderId, metadata: { params } }: ChatMessage): boolean => {
    const actor = !senderId && isJsonObject(params) ? params.actor_id : undefined
    return !hidden && (senderId ?? actor) !== this.#chat.me
  }
}
