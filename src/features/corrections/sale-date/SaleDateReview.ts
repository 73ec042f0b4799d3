import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import type { SaleDateReplyBinding } from '#data/chat/saleDateBinding.ts'
import { ReviewRun } from '#data/corrections/ReviewRun.ts'
import { SaleDateConfirmationClient, type SaleDateStep } from '#data/corrections/saleDate/SaleDateConfirmationClient.ts'
import type { Reviewed } from '../doors.ts'

/** How far a date that was confirmed in the chat has come on its way to the server. */
export class SaleDateReview {
  saved: SaleDateStep | undefined = undefined
  readonly run: ReviewRun
  readonly stillCurrent: () => boolean
  readonly #open: () => Promise<SaleDateConfirmationClient>
  #client: SaleDateConfirmationClient | undefined

  constructor(app: App, { binding, stillCurrent }: Reviewed<SaleDateReplyBinding>) {
    this.stillCurrent = stillCurrent
    this.run = new ReviewRun(app, stillCurrent)
    this.#open = () => SaleDateConfirmationClient.open(app, binding, stillCurrent)
    makeAutoObservable(this, { saved: observableRef, run: false, stillCurrent: false }, { autoBind: true })
  }

  get canAct(): boolean {
    return !this.run.busy && this.stillCurrent()
  }

  load(): Promise<void> {
    return this.step((client) => client.runExclusive(() => client.load()))
  }

  confirm(): Promise<void> {
    return this.step(async (client) => {
      try {
        return await client.runExclusive(() => client.confirm())
      } catch (error) {
        // The server may have another revision by now: the user sees that one beside the reason, and can confirm it.
        const saved = await client.runExclusive(() => client.load()).catch(() => undefined)
        if (saved && this.stillCurrent()) this.take(saved)
        throw error
      }
    })
  }

  private async step(work: (client: SaleDateConfirmationClient) => Promise<SaleDateStep>): Promise<void> {
    const saved = await this.run.run(async () => {
      this.#client ??= await this.#open()
      return work(this.#client)
    })
    if (saved) this.take(saved)
  }

  private take(saved: SaleDateStep) {
    this.saved = saved
  }
}
