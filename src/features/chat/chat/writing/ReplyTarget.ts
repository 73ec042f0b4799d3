import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'

/** One choice of a message. Choosing the same message again is another one. */
export interface ReplyTicket {
  readonly message: ChatMessage
}

/** The message that is being answered. */
export class ReplyTarget {
  /** Of a text that was left here. Its message may still have to come. */
  leftId: string | undefined = undefined
  private chosen: ReplyTicket | undefined = undefined

  constructor() {
    makeState<this, 'chosen'>(this, { chosen: observableRef })
  }

  get message(): ChatMessage | undefined {
    return this.chosen?.message
  }

  get messageId(): string | undefined {
    return this.chosen?.message.id ?? this.leftId
  }

  bringBack(id: string | undefined) {
    if (!this.chosen) this.leftId = id
  }

  choose(message: ChatMessage) {
    this.leftId = undefined
    this.chosen = { message }
  }

  clear() {
    this.leftId = undefined
    this.chosen = undefined
  }

  /** Taken when a send begins. */
  ticket(): ReplyTicket | undefined {
    return this.chosen
  }

  /** When it has ended: a target chosen meanwhile stays. */
  drop(ticket: ReplyTicket | undefined) {
    if (ticket && this.chosen === ticket) this.chosen = undefined
  }

  /** The text that was left here has gone, and its message with it, even if that one has come meanwhile. */
  dropLeft(id: string | undefined) {
    if (id !== undefined && this.messageId === id) this.clear()
  }
}
