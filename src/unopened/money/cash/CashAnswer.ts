import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'

type Send = (saving: SureSave, reason: string | undefined) => Promise<string | undefined>

/** What is answered to one entry that waits. What nobody knows about can't be answered in the other way. */
export class CashAnswer {
  readonly saving: SureSave
  /** Why not; undefined when it is approved. */
  #reason: string | undefined
  readonly #send: Send

  constructor(app: App, send: Send) {
    this.saving = new SureSave(app)
    this.#send = send
  }

  /** What was tapped last, however it has ended. */
  get kind(): 'approved' | 'rejected' {
    return this.#reason === undefined ? 'approved' : 'rejected'
  }

  /** With a reason it is rejected. Answers what the server has now; undefined when it has nothing, or nobody knows. */
  async give(reason?: string): Promise<'approved' | 'rejected' | undefined> {
    if (!this.saving.locked) this.#reason = reason
    return (await this.#send(this.saving, this.#reason)) === 'saved' ? this.kind : undefined
  }
}
