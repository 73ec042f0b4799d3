import { makeAutoObservable, observableRef, when } from 'mobx'
import type { App } from '#core/App.ts'
import { CheckedSheet } from './CheckedSheet.ts'

/** Which sale sheet is being checked: one at a time. Each place that shows rows has its own. */
export class SheetCheck {
  sheet: CheckedSheet | undefined = undefined
  readonly #app: App
  #forget = () => {}

  constructor(app: App) {
    this.#app = app
    makeAutoObservable(this, { sheet: observableRef }, { autoBind: true })
  }

  /** Opens its rows, until `isWanted` says no or somebody else signs in. Opened again, it goes on where it was. */
  open(id: string, isWanted: () => boolean = () => true): CheckedSheet | undefined {
    if (!id || this.sheet?.id === id) return this.sheet
    this.close()
    const { session } = this.#app
    const { generation } = session
    const sheet = new CheckedSheet(this.#app, id)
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
