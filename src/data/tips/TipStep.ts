import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'

type Kind = 'approve' | 'pay' | 'cancel' | 'close'

/** The next step of a payout or a pool. Until it is known what has become of it, there is no other. */
export class TipStep {
  kind: Kind | undefined
  saving: SureSave
  readonly #app: App

  constructor(app: App) {
    this.#app = app
    this.saving = new SureSave(app, undefined)
    makeAutoObservable(this, { saving: observableRef }, { autoBind: true })
  }

  /** Why the other one was refused says nothing about this one. */
  choose(kind: Kind) {
    if (this.saving.locked || kind === this.kind) return
    this.kind = kind
    this.saving = new SureSave(this.#app, undefined)
  }

  take(kind: Kind, ...how: Parameters<SureSave['save']>) {
    this.choose(kind)
    return this.saving.save(...how)
  }
}
