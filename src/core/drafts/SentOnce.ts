import { InApp } from '../InApp.ts'
import { OwnMemory } from '../preferences/OwnMemory.ts'

const MEMORY = 'sent_drafts'
const MOST_KNOWN = 200

/** Whether another window has sent what a form began with. It may stand open here for days, and be edited meanwhile. */
export class SentOnce extends InApp {
  /** Lies in the draft, so that every window that begins with it has the same. */
  id: string = crypto.randomUUID()
  #isSentHere = false
  readonly #memory = this.app.get(OwnMemory)

  /** Then it may neither be sent nor kept: what lies on the phone is the other window's. */
  get isSentElsewhere(): boolean {
    return !this.#isSentHere && this.#sent.includes(this.id)
  }

  /** `isSent`: it was on its way when the app ended. */
  bringBack({ id, isSent }: { id: string; isSent: boolean }) {
    if (isSent || !this.#sent.includes(id)) this.id = id
    this.#isSentHere = isSent
  }

  /** To be called right before it goes. */
  sending() {
    this.#isSentHere = true
    this.#memory.write(MEMORY, [...this.#others, this.id].slice(-MOST_KNOWN))
  }

  /** The server hasn't got it: whichever window is next may send it. */
  refused() {
    if (!this.#isSentHere) return
    this.#isSentHere = false
    this.#memory.write(MEMORY, this.#others)
  }

  get #sent(): readonly unknown[] {
    const sent = this.#memory.read(MEMORY)
    return Array.isArray(sent) ? sent : []
  }

  get #others(): readonly unknown[] {
    return this.#sent.filter((id) => id !== this.id)
  }
}
