import { sameJson } from '#core/json/sameJson.ts'
import type { ChatMessage } from './ChatMessage.ts'

/** The server's messages of one group, ordered by their number. A new one costs no sorting, however many there are. */
export class ChatTimeline {
  private list: ChatMessage[] = []
  private readonly byId = new Map<string, ChatMessage>()
  private readonly clientIds = new Map<string, string>()

  get messages(): readonly ChatMessage[] {
    return this.list
  }

  get highestSeq(): number {
    return this.list.at(-1)?.seq ?? 0
  }

  withId = (id: string): ChatMessage | undefined => this.byId.get(id)

  hasClientId = (clientMsgId: string): boolean => this.clientIds.has(clientMsgId)

  hasSeq = (seq: number): boolean => this.list[this.placeOf(seq)]?.seq === seq

  /** The message as it is held, when that is the same. */
  heldOr = (message: ChatMessage): ChatMessage => {
    const held = this.byId.get(message.id)
    return held && sameJson(held, message) ? held : message
  }

  clear(): void {
    this.list = []
    this.byId.clear()
    this.clientIds.clear()
  }

  /** false when the message is held already as it is, or in a newer form. */
  put(message: ChatMessage): boolean {
    const held = this.byId.get(message.id)
    if (held && isNoNews(message, held)) return false
    const place = held ? this.list.indexOf(held, this.placeOf(held.seq)) : -1
    if (held?.seq === message.seq) {
      this.list[place] = message
    } else {
      if (held) this.list.splice(place, 1)
      if (message.seq >= this.highestSeq) this.list.push(message)
      else this.list.splice(this.placeOf(message.seq + 1), 0, message)
    }
    this.byId.set(message.id, message)
    if (message.clientMsgId) this.clientIds.set(message.clientMsgId, message.id)
    return true
  }

  /** The first place whose number isn't lower. */
  private placeOf(seq: number): number {
    let from = 0
    let to = this.list.length
    while (from < to) {
      const middle = (from + to) >>> 1
      if (this.list[middle]!.seq < seq) from = middle + 1
      else to = middle
    }
    return from
  }
}

/** What was deleted stays so, though an answer from before it may still come. */
const isNoNews = (message: ChatMessage, held: ChatMessage): boolean =>
  held.seq > message.seq || (held.seq === message.seq && ((held.hidden && !message.hidden) || sameJson(held, message)))
