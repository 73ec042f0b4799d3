/*
 * Works out which setup steps a shop has finished and whether its card is to be shown.
 * reloadSetupState first looks up the dismissal, then lets a Load run the reads; the getters take
 * their answers from that Load's value. Two marks per shop live in the preferences: the dismissal,
 * and that stock was sent to the desk.
 */
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readShopStartMark } from '#data/people/shops/shopStartMark.ts'
import { type StockJaanch, stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { hasApprovedSale, type SetupKadam, type SetupReads, setupKadam, stockJaanchOf } from './setupSteps.ts'

const dismissedIn = (shopId: string) => `shuruat_soochi_hataya_${shopId}`

/** Which steps one shop has done. */
export class ShuruatCardState extends InApp {
  /** Dismissed for this shop, or not known yet. */
  hidden = true
  readonly shopId: string
  readonly #reads: SetupReads
  readonly #preferences = this.app.platform.preferences
  readonly #steps: Load<{ readonly stock: StockJaanch; readonly done: ReadonlySet<SetupKadam> }>

  constructor(app: App, shopId: string, reads: SetupReads) {
    super(app)
    this.shopId = shopId.trim()
    this.#reads = reads
    this.#steps = new Load(app, () => this.#readSteps())
    makeState(this)
  }

  /** undefined until they are known. */
  get done(): ReadonlySet<SetupKadam> | undefined {
    return this.#steps.value?.done
  }

  get stockJaanch(): StockJaanch {
    return this.#steps.value?.stock ?? 'nahiBheja'
  }

  get isComplete(): boolean {
    // False while the steps are unknown, since an undefined size equals no number.
    return this.done?.size === setupKadam.length
  }

  /** Where the step is done; nothing while the desk has the stock. The first sale is made in the shop's chat. */
  placeOf(kadam: Exclude<SetupKadam, 'bikri'>): string | undefined {
    if (kadam === 'team') return '/staff/new'
    if (kadam === 'bank') return '/bank-accounts'
    if (this.stockJaanch === 'parkhiKePaas') return undefined
    // Only a mark that is exactly false leads to the purchase page; a shop without a mark goes to
    // the stock setup.
    return readShopStartMark(this.app, this.shopId) === false ? '/purchases/new' : '/ai-stock-setup'
  }

  async reloadSetupState(): Promise<void> {
    // The dismissal comes first, so a dismissed card costs no requests. An empty shop id loads
    // nothing either, and done stays undefined.
    this.hidden = this.#preferences.getString(dismissedIn(this.shopId)) === 'true'
    if (!this.hidden && this.shopId) await this.#steps.load()
  }

  /** For good, for this shop on this phone. */
  hatao() {
    this.hidden = true
    if (this.shopId) this.#preferences.setString(dismissedIn(this.shopId), 'true')
  }

  async #readSteps() {
    const { shopId } = this
    const reads = this.#reads
    // Each read has its own catch; otherwise one failure would reject them all and lose the other
    // answers.
    const [products, users, banks, hasSale] = await Promise.all([
      reads.productCount(shopId).catch(() => 0),
      reads.userCount().catch(() => 0),
      reads.bankCount().catch(() => 0),
      this.hasSale().catch(() => false),
    ])
    const status = await reads.stockStatus(shopId).catch(() => '')
    const wasSent = this.#preferences.getString(stockSentBy(shopId)) === 'true'
    const stock = stockJaanchOf(status, products, wasSent)
    // Once the stock is in, the mark has to go. Left in place, it would show the stock as waiting
    // again as soon as the status is empty and no products are counted.
    if (stock === 'lagGaya') this.#preferences.remove(stockSentBy(shopId))
    // "applied" with 0 products leaves the stock step open, and a lone user is not yet a team.
    const isDone: Record<SetupKadam, boolean> = {
      stock: stock === 'lagGaya' && products >= 1,
      team: users >= 2,
      bank: banks >= 1,
      bikri: hasSale,
    }
    return { stock, done: new Set(setupKadam.filter((kadam) => isDone[kadam])) }
  }

  /** In this shop, else in any. */
  private async hasSale(): Promise<boolean> {
    // The wider question is asked only after a "no" for this shop. If the first one fails, the
    // second is skipped and the step counts as open.
    return (
      hasApprovedSale(await this.#reads.approvedSales(this.shopId)) ||
      hasApprovedSale(await this.#reads.approvedSales(undefined))
    )
  }
}
