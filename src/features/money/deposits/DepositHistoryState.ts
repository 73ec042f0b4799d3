import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { OlderPart } from '#core/async/OlderPart.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient, USUAL } from '#data/money/cash/deposits/DepositClient.ts'

interface Decision {
  readonly id: string
  readonly saving: SureSave
  /** Why it is rejected; undefined when it is approved. */
  readonly reason: string | undefined
}

/** The deposits of one shop or of all, and the decision that is being made about one of them. */
export class DepositHistoryState extends InApp {
  readonly list: Load<readonly CashSubmission[]>
  /** The decision that is being sent, or whose answer was lost. Until it is settled no other one begins. */
  decision: Decision | undefined = undefined
  readonly #older = new OlderPart()
  readonly #deposits = this.app.get(DepositClient)
  readonly #shopId: string

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.list = new Load(app, async (kept) => {
      const pages = this.#older.wanted
      const limit = pages * USUAL
      const answer = await kept.get(DepositClient).getHistory(shopId, limit)
      if (answer.data) this.#older.came(pages, answer.data.length >= limit)
      return answer
    })
    makeState(this, { list: false, older: false, decision: observableRef })
  }

  async load(): Promise<void> {
    await this.list.load()
    const { decision } = this
    if (decision?.saving.state !== 'unknown' || !this.list.fresh) return
    // The new list may show that the deposit is decided. Its card then has no button to check again, and every other
    // decision would wait for ever.
    if (!this.list.fresh.some(({ id, status }) => id === decision.id && status === 'pending')) this.clear()
  }

  stop = (): void => this.list.stop()

  /** For the button below the list. */
  get older() {
    return this.#older.of(this.list)
  }

  /** Answers the server's refusal; undefined when the decision is saved, or nobody knows. */
  async decide(id: string, reason?: string): Promise<ApiResponse | undefined> {
    if (this.decision) return undefined
    this.decision = { id, reason, saving: new SureSave(this.app) }
    return this.finish()
  }

  /** Sends the decision, or looks what has become of it. */
  async finish(): Promise<ApiResponse | undefined> {
    const { decision } = this
    if (!decision) return undefined
    const { id, reason, saving } = decision
    const end = await this.#deposits.decide(saving, { id, shopId: this.#shopId }, reason)
    if (!end) return undefined
    if (end === 'saved') this.app.get(CashNews).raise()
    await this.load()
    if (end !== 'unknown') this.clear()
    return end === 'refused' ? saving.refusal : undefined
  }

  private clear() {
    this.decision = undefined
  }
}
