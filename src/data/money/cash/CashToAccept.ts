import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'

/** Cash that colleagues have handed to this user stands far below in his accounts. */
export class CashToAccept extends InApp {
  /** He was told of it and goes there, until it is in his sight. */
  isSought = false

  constructor(app: App) {
    super(app)
    makeState(this)
  }

  seek() {
    this.isSought = true
  }

  found() {
    this.isSought = false
  }
}
