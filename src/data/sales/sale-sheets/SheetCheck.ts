import { observableRef, when } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { CheckedSheet } from './CheckedSheet.ts'

/** Which sale sheet is being checked: one at a time. Each place that shows rows has its own. */
export class SheetCheck extends InApp {
  sheet: CheckedSheet | undefined = undefined
  #forget = () => {}

  constructor(app: App) {
    super(app)
    makeState(this, { sheet: observableRef })
  }

  /** Opens its rows, until `isWanted` says no or somebody else signs in. Opened again, it goes on where it was. */
  open(id: string, isWanted: () => boolean = () => true): CheckedSheet | undefined {
    if (!id || this.sheet?.id === id) return this.sheet
    this.close()
    const { session } = this.app
    const { generation } = session
    const sheet = new CheckedSheet(this.app, id)
    this.sheet = sheet
    this.#forget = when(() => session.generation !== generation || !isWanted(), this.close)
    void sheet.load.load()
    return this.sheet
  }

  close() {
    this.#forget()
    this.sheet = undefined
  }
}
