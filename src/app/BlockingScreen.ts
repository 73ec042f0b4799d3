import { makeAutoObservable, observableRef, when } from 'mobx'
import type { AppVersionConfig } from '#core/update/AppVersionConfig.ts'

export interface Blocked {
  readonly isMaintenance: boolean
  readonly config?: AppVersionConfig | undefined
}

/** Whether the app must wait: for its update, or until the server is back. Everything else stays as it is below. */
export class BlockingScreen {
  shown: Blocked | undefined = undefined

  constructor() {
    makeAutoObservable(this, { shown: observableRef }, { autoBind: true })
  }

  show(blocked: Blocked) {
    this.shown = blocked
  }

  hide() {
    this.shown = undefined
  }

  async gone(): Promise<void> {
    await when(() => !this.shown)
  }
}
