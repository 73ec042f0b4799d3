import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'

/** One of several things that can be done to an entry. Until it is known what has become of it, there is no other. */
export class SureStep<Kind extends string> {
  kind: Kind
  saving: SureSave
  readonly #app: App

  /** `kind`: the usual one. */
  constructor(app: App, kind: Kind) {
    this.#app = app
    this.kind = kind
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
