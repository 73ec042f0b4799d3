import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'

/** Whose rows are open: one sale's at a time. What was answered in the others is still there. */
export class RecordsState {
  opened: string | undefined = undefined
  readonly #app: App
  readonly #path: string
  readonly #sheets = new Map<string, CheckedSheet>()

  constructor(app: App, path: string) {
    this.#app = app
    this.#path = path
    makeAutoObservable(this, { sheetOf: false }, { autoBind: true })
  }

  sheetOf(id: string): CheckedSheet {
    return getOrMake(this.#sheets, id, () => new CheckedSheet(this.#app, id, this.#path))
  }

  open(id: string) {
    this.opened = id
    void this.sheetOf(id).load.load()
  }

  close() {
    this.opened = undefined
  }
}
