import { observableRef, when } from 'mobx'
import type { ReactNode } from 'react'
import { makeState } from '#core/makeState.ts'

/** What covers the app while it must wait: for its update, or for the server. Everything else stays as it is below. */
export class BlockingScreen {
  shown: ReactNode = undefined

  constructor() {
    makeState(this, { shown: observableRef })
  }

  show(view: ReactNode) {
    this.shown = view
  }

  async gone(): Promise<void> {
    await when(() => !this.shown)
  }
}
