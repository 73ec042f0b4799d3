import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import { ReviewRun } from './ReviewRun.ts'

interface SavedStage {
  readonly stage: string
  /** The revision on which the next step acts. */
  readonly tag: string
}

/** Of steps that stay on the phone. */
interface SavingClient<Saved> {
  runExclusive<T>(step: () => Promise<T>): Promise<T>
  load(): Promise<Saved>
}

interface Reviewing<Saved, Client> {
  readonly stillCurrent: () => boolean
  readonly open: () => Promise<Client>
  /** Does what the user has confirmed. */
  readonly confirm: (client: Client) => Promise<Saved>
}

/** How far something has come on its way to the server, step by step, on the screen. */
export class SavedReview<Saved extends SavedStage, Client extends SavingClient<Saved>> {
  saved: Saved | undefined = undefined
  readonly run: ReviewRun
  readonly #reviewing: Reviewing<Saved, Client>
  #client: Client | undefined

  constructor(app: App, reviewing: Reviewing<Saved, Client>) {
    this.#reviewing = reviewing
    this.run = new ReviewRun(app, reviewing.stillCurrent)
    makeState(this, { saved: observableRef, run: false })
  }

  get canAct(): boolean {
    return !this.run.busy && this.#reviewing.stillCurrent()
  }

  load(): Promise<void> {
    return this.step((client) => client.runExclusive(() => client.load()))
  }

  confirm(): Promise<void> {
    return this.step(async (client) => {
      try {
        return await client.runExclusive(async () => {
          const present = await client.load()
          // Another window has gone further: what comes next there, nobody has confirmed here.
          const isSeen = present.stage === this.saved?.stage && present.tag === this.saved.tag
          return isSeen ? this.#reviewing.confirm(client) : present
        })
      } catch (error) {
        // The step may lie there as sent, or under a new revision: the user sees that one beside the reason.
        const saved = await client.runExclusive(() => client.load()).catch(() => undefined)
        if (saved && this.#reviewing.stillCurrent()) this.take(saved)
        throw error
      }
    })
  }

  private async step(work: (client: Client) => Promise<Saved>): Promise<void> {
    const saved = await this.run.run(async () => {
      this.#client ??= await this.#reviewing.open()
      return work(this.#client)
    })
    if (saved) this.take(saved as Saved)
  }

  private take(saved: Saved) {
    this.saved = saved
  }
}
