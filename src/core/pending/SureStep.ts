import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'

/** One of several things that can be done to an entry. Until it is known what has become of it, there is no other. */
export class SureStep<Kind extends string> extends InApp {
  kind: Kind
  saving: SureSave

  /** `kind`: the usual one. */
  constructor(app: App, kind: Kind) {
    super(app)
    this.kind = kind
    this.saving = new SureSave(app)
    makeState(this, { saving: observableRef })
  }

  /** Why the other one was refused says nothing about this one. */
  choose(kind: Kind) {
    if (this.saving.locked || kind === this.kind) return
    this.kind = kind
    this.saving = new SureSave(this.app)
  }

  take(kind: Kind, ...how: Parameters<SureSave['save']>) {
    this.choose(kind)
    return this.saving.save(...how)
  }
}
