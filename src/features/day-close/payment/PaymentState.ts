/*
 * Holds the last known step of a sale's payment and moves it forward. load() and advance() both go
 * through step(), which opens the client, works inside the ReviewRun and puts what came back into
 * saved. Calls to the client stay within its runExclusive.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { ReviewRun } from '#data/corrections/ReviewRun.ts'
import { SaleFinanceClient, type SaleFinanceOpening, type SaleFinanceStep } from '#data/day-close/SaleFinanceClient.ts'

/** How far the payment of a closed sale has come, on the screen. */
export class PaymentState {
  saved: SaleFinanceStep | undefined = undefined
  readonly run: ReviewRun
  readonly #app: App
  readonly #opening: SaleFinanceOpening
  #client: SaleFinanceClient | undefined

  constructor(app: App, opening: SaleFinanceOpening) {
    this.#app = app
    this.#opening = opening
    this.run = new ReviewRun(app, opening.stillCurrent)
    makeAutoObservable(this, { saved: observableRef, run: false }, { autoBind: true })
  }

  get canAct(): boolean {
    return !this.run.busy && this.#opening.stillCurrent()
  }

  load(): Promise<void> {
    return this.step((client) => client.runExclusive(() => client.load()))
  }

  advance(): Promise<void> {
    return this.step(async (client) => {
      try {
        return await client.runExclusive(() => client.advance())
      } catch (error) {
        // The step may lie there as sent, or under a new revision: the user sees that beside the reason.
        const saved = await client.runExclusive(() => client.load()).catch(() => undefined)
        // The error goes on to the run, so step() gets no value to take, and what was read after
        // the failure must be taken here. If that reading fails too, saved stays as it was.
        if (saved && this.#opening.stillCurrent()) this.take(saved)
        throw error
      }
    })
  }

  private async step(work: (client: SaleFinanceClient) => Promise<SaleFinanceStep>): Promise<void> {
    const saved = await this.run.run(async () => {
      // Opened at the first step and kept for the later ones. If opening fails the field stays
      // empty, and the next step tries again.
      this.#client ??= await SaleFinanceClient.open(this.#app, this.#opening)
      return work(this.#client)
    })
    if (saved) this.take(saved)
  }

  private take(saved: SaleFinanceStep) {
    this.saved = saved
  }
}
