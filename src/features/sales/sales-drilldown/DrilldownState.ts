import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Load } from '#core/async/Load.ts'
import { nextTask } from '#core/async/nextTask.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { readScopedSaleLines } from '#data/sales/sales/saleLines.ts'
import type { V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import { brandsOf, type SaleBrand, type SaleGroup, type SaleSum, sumOf } from './saleGroups.ts'
import type { DrilldownInput } from './screens.ts'

/** All brands, the sizes of one, or the lines of one size. */
export type Level = 'brand' | 'size' | 'line'

export class DrilldownState extends InApp {
  /** Another one for each time: nothing of a load that failed may stand beside the next one. */
  brands: Load<readonly SaleBrand[]>
  private brand: SaleBrand | undefined
  private size: SaleGroup | undefined
  /** How far each list was scrolled when something in it was chosen. */
  readonly #places = new Map<Level, number>()
  readonly #input: DrilldownInput
  readonly #latest: LatestLoad

  constructor(app: App, input: DrilldownInput) {
    super(app)
    this.#input = input
    this.#latest = new LatestLoad(app.session)
    this.brands = this.newLoad(() => true)
    makeState<this, 'brand' | 'size' | 'newLoad'>(this, {
      brands: observableRef,
      brand: observableRef,
      size: observableRef,
      newLoad: false,
      place: false,
    })
  }

  get level(): Level {
    if (this.size) return 'line'
    return this.brand ? 'size' : 'brand'
  }

  /** What can be chosen next. */
  get groups(): readonly SaleGroup[] {
    if (this.size) return []
    return this.brand?.sizes ?? this.brands.value ?? []
  }

  /** The lines of what is chosen; none before. */
  get lines(): readonly V2SaleLine[] {
    return (this.size ?? this.brand)?.lines ?? []
  }

  get total(): SaleSum {
    return this.size ?? this.brand ?? sumOf(this.groups)
  }

  choose(group: SaleGroup, scrolled = 0) {
    this.#places.set(this.level, scrolled)
    this.#places.delete(this.brand ? 'line' : 'size')
    if (this.brand) this.size = group
    else this.brand = this.brands.value?.find(({ key }) => key === group.key)
  }

  /** Where this level was left, and is found again. */
  place = (): number => this.#places.get(this.level) ?? 0

  /** One level up; false at the first. */
  back(): boolean {
    if (!this.brand) return false
    if (this.size) this.size = undefined
    else this.brand = undefined
    return true
  }

  /** While the page is open. A sheet may be corrected in the group above it. */
  start(): () => void {
    void this.load()
    const end = reaction(() => this.app.get(SalesTaazgi).revision, this.load)
    return () => {
      end()
      this.#latest.drop()
      this.brands.stop()
    }
  }

  async load(): Promise<void> {
    this.brand = undefined
    this.size = undefined
    this.#places.clear()
    this.brands = this.newLoad(this.#latest.start())
    await this.brands.load()
  }

  private newLoad(isCurrent: () => boolean) {
    const { shopId, window } = this.#input
    return new Load(this.app, async (kept) => {
      try {
        const lines = await readScopedSaleLines(isCurrent, kept.get(ApiClient), window, shopId)
        await nextTask()
        return await brandsOf(lines)
      } catch (fault) {
        // Who has left is no fault that support must hear of.
        if (isCurrent()) throw fault
        return undefined
      }
    })
  }
}
