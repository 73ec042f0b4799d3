import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { LOOKED_THROUGH, TheftDetectionService } from './TheftDetectionService.ts'
import type { Anomaly } from './theftRecords.ts'

type Kind = 'acknowledge' | 'dismiss'

/** The one answer to an anomaly. Until it is known what has become of it, there is no other. */
export class AnomalyAnswer {
  kind: Kind = 'acknowledge'
  saving: SureSave
  readonly #app: App
  readonly #theft: TheftDetectionService
  readonly #anomaly: Anomaly

  constructor(app: App, anomaly: Anomaly) {
    this.#app = app
    this.#theft = app.get(TheftDetectionService)
    this.#anomaly = anomaly
    this.saving = new SureSave(app, undefined)
    makeAutoObservable(this, { saving: observableRef }, { autoBind: true })
  }

  /** Why the other one was refused says nothing about this one. */
  choose(kind: Kind) {
    if (this.saving.locked || kind === this.kind) return
    this.kind = kind
    this.saving = new SureSave(this.#app, undefined)
  }

  /** `reason`: why it is none. */
  give(kind: Kind, reason = '') {
    this.choose(kind)
    const { id, type, severity } = this.#anomaly
    return this.saving.save(
      () => (kind === 'dismiss' ? this.#theft.dismissAnomaly(id, reason) : this.#theft.acknowledgeAnomaly(id)),
      async () => {
        const { data } = await this.#theft.getAnomalies({ type, severity, isOpen: true, limit: LOOKED_THROUGH })
        return data && { isDone: !data.some((one) => one.id === id) }
      },
    )
  }
}
