/*
 * Gives an anomaly its one answer, acknowledged or dismissed with a reason. `SureStep` gets two
 * functions for it: one that sends the answer, and one that asks the server whether it has
 * arrived.
 */
import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { SureStep } from '#core/pending/SureStep.ts'
import { LOOKED_THROUGH, TheftDetectionService } from './TheftDetectionService.ts'
import type { Anomaly } from './theftRecords.ts'

type Kind = 'acknowledge' | 'dismiss'

/** The one answer to an anomaly. Until it is known what has become of it, there is no other. */
export class AnomalyAnswer {
  readonly #step: SureStep<Kind>
  readonly #theft: TheftDetectionService
  readonly #anomaly: Anomaly

  constructor(app: App, anomaly: Anomaly) {
    this.#step = new SureStep(app, 'acknowledge')
    this.#theft = app.get(TheftDetectionService)
    this.#anomaly = anomaly
  }

  get kind(): Kind {
    return this.#step.kind
  }

  get saving(): SureSave {
    return this.#step.saving
  }

  choose = (kind: Kind) => this.#step.choose(kind)

  /** `reason`: why it is none. */
  give(kind: Kind, reason = '') {
    const { id, type, severity } = this.#anomaly
    return this.#step.take(
      kind,
      () => (kind === 'dismiss' ? this.#theft.dismissAnomaly(id, reason) : this.#theft.acknowledgeAnomaly(id)),
      async () => {
        // An answered anomaly is no longer open, so its absence from this list means done. Type
        // and severity keep the list short, as one cut off by the limit would look answered too.
        // Without data the result is undefined, which claims nothing either way.
        const { data } = await this.#theft.getAnomalies({ type, severity, isOpen: true, limit: LOOKED_THROUGH })
        return data && { isDone: !data.some((one) => one.id === id) }
      },
    )
  }
}
