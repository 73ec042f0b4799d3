import { InApp } from '../InApp.ts'
import { OwnMemory } from '../preferences/OwnMemory.ts'
import { type EntryId, newEntryId } from './EntryId.ts'

const MEMORY = 'sent_drafts'
const MOST_KNOWN = 200

/**
 * What one entry is called, and whether another window has sent what its form began with. That may stand open here for
 * days, and be edited meanwhile.
 */
export class SentOnce extends InApp {
  /** Lies in the draft, so that every window that begins with it has the same. */
  id: EntryId = newEntryId()
  #isSentHere = false
  readonly #memory = this.app.get(OwnMemory)

  /** Then it may neither be sent nor kept: what lies on the phone is the other window's. */
  get isSentElsewhere(): boolean {
    return !this.#isSentHere && this.#sent.includes(this.id)
  }

  /** `isSent`: it was on its way when the app ended. */
  bringBack({ id, isSent }: { id: EntryId; isSent: boolean }) {
    if (isSent || !this.#sent.includes(id)) this.id = id
    this.#isSentHere = isSent
  }

  /** What is entered from now on is another entry. */
  beginAnew() {
    this.id = newEntryId()
    this.#isSentHere = false
  }

  /** To be called right before it goes. */
  sending() {
    this.#isSentHere = true
    const others = this.#sent.filter((id) => id !== this.id)
    this.#memory.write(MEMORY, [...others, this.id].slice(-MOST_KNOWN))
  }

  get #sent(): readonly unknown[] {
    const sent = this.#memory.read(MEMORY)
    return Array.isArray(sent) ? sent : []
  }
}
