import type { App } from '#core/App.ts'
import type { ToolId } from './tools.ts'

export interface CashHolder {
  readonly id: string
  readonly name: string
  /** Whose accounts are being looked at; missing where it is the person alone. */
  readonly shopId?: string | undefined
}

/** Opens each tool. The answer comes when the user is back. */
export interface ToolPlaces extends Readonly<Record<ToolId, (app: App) => Promise<unknown>>> {
  /** Any row of a sale sheet that waits, also one that was read without a doubt. */
  readonly correctSheet: (app: App, sheetId: string) => Promise<unknown>
  /** What somebody holds, where a wrong amount has changed it: no expense can be taken back. */
  readonly correctCash: (app: App, holder: CashHolder) => Promise<unknown>
  /** The home's own page of money. */
  readonly accounts: (app: App) => Promise<unknown>
}

/** The ways into the classic interface. The app lends them, because no feature may lead there. */
export class ToolDoors {
  lend!: (fetch: () => Promise<ToolPlaces>) => void
  readonly #lent = new Promise<() => Promise<ToolPlaces>>((lent) => {
    this.lend = lent
  })

  /** Call it early: on a slow line the first tap would wait for it. */
  fetch = async (): Promise<ToolPlaces> => (await this.#lent)()
}
