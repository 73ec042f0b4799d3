import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { type EvidenceCapabilities, readCapabilities } from '#data/papers/evidence/approvalRecords.ts'
import { EvidenceHttpApi } from '#data/papers/evidence/EvidenceHttpApi.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const FRESH_MS = 600_000
const NOTHING: EvidenceCapabilities = readCapabilities(new JsonFields({}))

/** What approving may do, asked for every ten minutes at most. Nothing is possible until the server has said so. */
export class CapabilitiesPaathak {
  readonly #answer: Load<EvidenceCapabilities>
  readonly #clock: Clock

  constructor(app: App) {
    this.#clock = app.platform.clock
    this.#answer = new Load(app, async () => {
      const result = await app.get(EvidenceHttpApi).getCapabilities()
      return result.ok ? result.value : undefined
    })
    makeState(this, { isFresh: false })
  }

  /** Once it can't be had, what was allowed before no longer is. */
  get capabilities(): EvidenceCapabilities {
    return (!this.#answer.hasFailed && this.#answer.value) || NOTHING
  }

  get loading(): boolean {
    return this.#answer.isLoading
  }

  get fetchedAt(): Date | undefined {
    return this.#answer.hasFailed ? undefined : this.#answer.readAt
  }

  get isFresh(): boolean {
    return this.fetchedAt !== undefined && this.#clock.now().getTime() - this.fetchedAt.getTime() < FRESH_MS
  }

  /** While a load runs, what is held is answered at once. */
  async load({ force = false } = {}): Promise<EvidenceCapabilities> {
    if ((force || !this.isFresh) && !this.loading) await this.#answer.load()
    return this.capabilities
  }
}
