import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Load } from '#core/async/Load.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { readScopedSaleLines } from '#data/sales/saleLines.ts'
import { brandKey, brandLabel, sizeKey, type V2SaleLine } from '#data/sales/V2SaleLine.ts'
import type { DrilldownInput } from './screens.ts'

export interface SaleSum {
  readonly quantity: number
  /** In rupees. */
  readonly amount: number
}

export interface SaleGroup extends SaleSum {
  readonly key: string
  /** "" for goods without a brand, or without a size. */
  readonly label: string
}

/** All brands, the sizes of one, or the lines of one size. */
export type Level = 'brand' | 'size' | 'line'

export class DrilldownState {
  private brand: string | undefined
  private size: string | undefined
  /** Another one for each time: nothing of a load that failed may stand beside the next one. */
  lines: Load<readonly V2SaleLine[]>
  /** How far each list was scrolled when something in it was chosen. */
  readonly #places = new Map<Level, number>()
  readonly #app: App
  readonly #input: DrilldownInput
  readonly #latest: LatestLoad

  constructor(app: App, input: DrilldownInput) {
    this.#app = app
    this.#input = input
    this.#latest = new LatestLoad(app.session)
    this.lines = this.newLoad()
    makeAutoObservable<this, 'newLoad'>(
      this,
      { lines: observableRef, newLoad: false, place: false },
      { autoBind: true },
    )
  }

  get level(): Level {
    if (this.size !== undefined) return 'line'
    return this.brand === undefined ? 'brand' : 'size'
  }

  /** The lines of what is chosen. */
  get selected(): readonly V2SaleLine[] {
    const { brand, size } = this
    return (this.lines.value ?? []).filter(
      (line) => (brand === undefined || brandKey(line) === brand) && (size === undefined || sizeKey(line) === size),
    )
  }

  get total(): SaleSum {
    return sumOf(this.selected)
  }

  /** What can be chosen next. */
  get groups(): readonly SaleGroup[] {
    if (this.level === 'line') return []
    const isBrand = this.level === 'brand'
    return [...Map.groupBy(this.selected, isBrand ? brandKey : sizeKey)]
      .map(([key, lines]) => ({ key, label: isBrand ? brandLabel(lines[0]!) : lines[0]!.item.size, ...sumOf(lines) }))
      .map((group) => ({ group, order: group.label.toLowerCase() }))
      .sort((a, b) => (a.order < b.order ? -1 : a.order > b.order ? 1 : 0))
      .map(({ group }) => group)
  }

  choose(key: string, scrolled = 0) {
    this.#places.set(this.level, scrolled)
    this.#places.delete(this.level === 'brand' ? 'size' : 'line')
    if (this.brand === undefined) this.brand = key
    else this.size = key
  }

  /** Where this level was left, and is found again. */
  place = (): number => this.#places.get(this.level) ?? 0

  /** One level up; false at the first. */
  back(): boolean {
    if (this.level === 'brand') return false
    if (this.size !== undefined) this.size = undefined
    else this.brand = undefined
    return true
  }

  async load(): Promise<void> {
    if (this.lines.isLoading) return
    this.brand = undefined
    this.size = undefined
    this.lines = this.newLoad()
    await this.lines.load()
  }

  stop() {
    this.#latest.drop()
    this.lines.stop()
  }

  private newLoad() {
    const { shopId, window } = this.#input
    return new Load(this.#app, async () => {
      const isCurrent = this.#latest.start()
      try {
        return await readScopedSaleLines(isCurrent, this.#app.get(ApiClient), window, shopId)
      } catch (fault) {
        // Who has left is no fault that support must hear of.
        if (isCurrent()) throw fault
        return undefined
      }
    })
  }
}

const sumOf = (lines: readonly V2SaleLine[]): SaleSum => ({
  quantity: lines.reduce((sum, { item }) => sum + item.quantity, 0),
  amount: lines.reduce((sum, { item }) => sum + item.totalAmount, 0),
})
