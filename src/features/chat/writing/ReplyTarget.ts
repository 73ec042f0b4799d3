import { makeAutoObservable, observableRef } from 'mobx'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'

/** One choice of a message. Choosing the same message again is another one. */
export interface ReplyTicket {
  readonly message: ChatMessage
}

/** The message that is being answered. */
export class ReplyTarget {
  private chosen: ReplyTicket | undefined = undefined

  constructor() {
    makeAutoObservable<this, 'chosen'>(this, { chosen: observableRef }, { autoBind: true })
  }

  get message(): ChatMessage | undefined {
    return this.chosen?.message
  }

  choose(message: ChatMessage) {
    this.chosen = { message }
  }

  clear() {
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
}
