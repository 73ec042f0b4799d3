/*
 * Holds what the server says approving may do, for screens to observe. `load` answers from what is
 * held while it is fresh or a load is running, and otherwise asks; a change of session puts
 * everything back to nothing.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { type EvidenceCapabilities, readCapabilities } from './approvalRecords.ts'
import { EvidenceHttpApi } from './EvidenceHttpApi.ts'

const FRESH_MS = 600_000
const NOTHING: EvidenceCapabilities = readCapabilities(new JsonFields({}))

/** What approving may do, asked for every ten minutes at most. Nothing is possible until the server has said so. */
export class CapabilitiesPaathak {
  capabilities = NOTHING
  loading = false
  fetchedAt: Date | undefined = undefined
  readonly #api: EvidenceHttpApi
  readonly #clock: Clock

  constructor(app: App) {
    this.#api = app.get(EvidenceHttpApi)
    this.#clock = app.platform.clock
    // `isFresh` stays a plain getter: a cached computed value wouldn't notice time passing.
    // `autoBind` lets `forget` be handed over bare below.
    makeAutoObservable(
      this,
      { capabilities: observableRef, fetchedAt: observableRef, isFresh: false },
      { autoBind: true },
    )
    app.session.onChange(this.forget)
  }

  get isFresh(): boolean {
    return this.fetchedAt !== undefined && this.#clock.now().getTime() - this.fetchedAt.getTime() < FRESH_MS
  }

  /** While a load runs, what is held is answered at once. */
  async load({ force = false } = {}): Promise<EvidenceCapabilities> {
    // `force` skips the age check, but not a load that is running.
    if ((!force && this.isFresh) || this.loading) return this.capabilities
    this.loading = true
    try {
      const result = await this.#api.getCapabilities()
      runInAction(() => {
        this.capabilities = result.ok ? result.value : NOTHING
        // A failure leaves no time, so the next `load` asks again instead of keeping NOTHING for
        // ten minutes.
        this.fetchedAt = result.ok ? this.#clock.now() : undefined
      })
    } finally {
      runInAction(() => {
        this.loading = false
      })
    }
    return this.capabilities
  }

  private forget() {
    this.capabilities = NOTHING
    this.fetchedAt = undefined
  }
}
