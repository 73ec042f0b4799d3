import type { App } from '../App.ts'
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
  /** Names the draft, where several windows may begin with it: only one of them at a time looks and sends. */
  readonly draft: string | undefined
  #isSentHere = false
  readonly #memory = this.app.get(OwnMemory)

  constructor(app: App, draft?: string) {
    super(app)
    this.draft = draft
  }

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
    this.#memory.write(MEMORY, [...this.#others, this.id].slice(-MOST_KNOWN))
  }

  /** The server hasn't got it: whichever window is next may send it. `SureSave` says so. */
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
