import { makeAutoObservable, observableRef, when } from 'mobx'
import type { ReactNode } from 'react'

/** What covers the app while it must wait: for its update, or for the server. Everything else stays as it is below. */
export class BlockingScreen {
  shown: ReactNode = undefined

  constructor() {
    makeAutoObservable(this, { shown: observableRef }, { autoBind: true })
  }

  show(view: ReactNode) {
    this.shown = view
  }

  async gone(): Promise<void> {
    await when(() => !this.shown)
  }
}
