import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { PurchaReport, PurchaReportPage } from '#data/stock/printed-registers/PurchaReport.ts'
import { PurchaReportService } from '#data/stock/printed-registers/PurchaReportService.ts'
import { itemsOf } from '#data/stock/printed-registers/purchaItems.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { reportTexts } from '../texts/index.ts'

/** Which shop's sheet of which day an open page shows. Each is a load of its own: nothing stands under another's name. */
export class PurchaReportProvider extends InApp {
  shopId: string | undefined = undefined
  date: IsoDay
  /** Whether quantities are shown and printed. */
  stockManage = true
  selectedSize: string | undefined = undefined
  private preview: Load<PurchaReport>
  private wantsShop = false

  constructor(app: App) {
    super(app)
    this.date = app.get(ServerClock).today
    this.preview = this.#loadOf()
    makeState<this, 'preview'>(this, { preview: observableRef })
  }

  get report(): PurchaReport | undefined {
    return this.preview.value
  }

  get isLoading(): boolean {
    return this.preview.isLoading
  }

  get error(): string | undefined {
    const texts = this.app.get(Bhasha)
    if (this.wantsShop) return texts.of(olderTexts).chooseShopFirst
    return this.preview.hasFailed ? texts.of(reportTexts).registerNotLoaded : undefined
  }

  get sizes(): readonly string[] {
    return this.report?.pages.map(({ size }) => size) ?? []
  }

  get selectedPage(): PurchaReportPage | undefined {
    const pages = this.report?.pages ?? []
    return pages.find(({ size }) => size === this.selectedSize) ?? pages[0]
  }

  get hasData(): boolean {
    return this.report?.pages.some(({ categories }) => categories.length > 0) ?? false
  }

  setShop(shopId: string) {
    if (shopId === this.shopId) return
    this.shopId = shopId
    this.clear()
  }

  setDate(date: IsoDay) {
    if (date === this.date) return
    this.date = date
    this.clear()
  }

  selectSize(size: string) {
    this.selectedSize = size
  }

  setStockManage(isOn: boolean) {
    this.stockManage = isOn
  }

  async load(): Promise<void> {
    this.wantsShop = !this.shopId
    if (this.wantsShop) return
    const { preview } = this
    await preview.load()
    if (preview !== this.preview) return
    const soldOf = (page: PurchaReportPage) => itemsOf(page).reduce((sum, { sale }) => sum + sale, 0)
    // Before the first sale of a day it is the size of which there is most to choose.
    const isUsual = (a: PurchaReportPage, b: PurchaReportPage) =>
      soldOf(b) - soldOf(a) || itemsOf(b).length - itemsOf(a).length
    const [first] = (this.report?.pages ?? []).toSorted(isUsual)
    runInAction(() => {
      this.selectedSize ??= first?.size
    })
  }

  /** Nothing is left of what was loaded, nor of what is still coming. */
  clear() {
    this.preview.stop()
    this.preview = this.#loadOf()
    this.wantsShop = false
    this.selectedSize = undefined
  }

  /** Never the phone's own copy: people sign what is printed here. */
  #loadOf = () => {
    const { date, shopId = '' } = this
    return new Load(this.app, () => this.app.get(PurchaReportService).fetchPreview(date, shopId))
  }
}
