import type { App } from '#core/App.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'

/** Whose rows are open: one sale's at a time. What was answered in the others is still there. */
export class RecordsState extends InApp {
  opened: string | undefined = undefined
  readonly #path: string
  readonly #sheets = new Map<string, CheckedSheet>()

  constructor(app: App, path: string) {
    super(app)
    this.#path = path
    makeState(this, { sheetOf: false })
  }

  sheetOf(id: string): CheckedSheet {
    return getOrMake(this.#sheets, id, () => new CheckedSheet(this.app, id, this.#path))
  }

  open(id: string) {
    this.opened = id
    void this.sheetOf(id).load.load()
  }

  close() {
    this.opened = undefined
  }
}
