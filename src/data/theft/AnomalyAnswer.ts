import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { TheftDetectionService } from './TheftDetectionService.ts'
import type { Anomaly } from './theftRecords.ts'

/** The one answer to an anomaly. Until it is known what has become of it, there is no other. */
export class AnomalyAnswer {
  readonly saving: SureSave
  kind: 'acknowledge' | 'dismiss' = 'acknowledge'
  readonly #theft: TheftDetectionService
  readonly #anomaly: Anomaly

  constructor(app: App, anomaly: Anomaly) {
    this.saving = new SureSave(app, undefined)
    this.#theft = app.get(TheftDetectionService)
    this.#anomaly = anomaly
  }

  /** `reason`: why it is none. */
  give(kind: AnomalyAnswer['kind'], reason = '') {
    const { id, type, severity } = this.#anomaly
    if (!this.saving.locked) this.kind = kind
    return this.saving.save(
      () => (kind === 'dismiss' ? this.#theft.dismissAnomaly(id, reason) : this.#theft.acknowledgeAnomaly(id)),
      async () => {
        const { data } = await this.#theft.getAnomalies({ type, severity, isOpen: true })
        return data && { isDone: !data.some((one) => one.id === id) }
      },
    )
  }
}
