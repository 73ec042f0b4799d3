import { observableRef, reaction, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { loadShuruatHaal, type NamedShop, type SetupQuestions } from '#data/people/first-steps/loadShuruatHaal.ts'
import { mergeShuruatHaal, type V2ShuruatHaal } from '#data/people/first-steps/V2ShuruatHaal.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { SmartStockService } from '#data/stock/stock-setup/SmartStockService.ts'

/** Under which the steps lie that were seen done. */
const DONE = 'first-steps'

/** How far the shops in view are with their first steps. */
export class FirstStepsState extends InApp {
  haal: V2ShuruatHaal | undefined = undefined
  /** The shops that were asked about last. */
  shops: readonly NamedShop[] = []
  #revision = 0
  readonly #server = this.app.get(ApiClient)
  readonly #stock = this.app.get(SmartStockService)
  readonly #groups = this.app.get(ChatGroupsController)
  readonly #latest: LatestLoad
  readonly #memory = this.app.get(OwnMemory)

  constructor(app: App) {
    super(app)
    this.#latest = new LatestLoad(app.session)
    makeState(this, { haal: observableRef, shops: observableRef })
    app.session.onChange(this.forgetUser)
    const sales = app.get(SalesTaazgi)
    reaction(
      () => sales.revision,
      () => {
        if (this.haal && this.haal.bikri.haal !== 'hua') void this.recheckShuruat()
      },
    )
  }

  /** Nobody has written anywhere yet: the steps are all that there is to do. */
  get isAllNew(): boolean {
    return this.#groups.groups.every(({ lastSeq }) => lastSeq === 0)
  }

  /** Asks when the shops are other ones, or when `revision` has risen since. */
  async follow(shops: readonly NamedShop[], revision: number): Promise<void> {
    const zaroor = revision !== this.#revision
    this.#revision = revision
    await this.checkShuruat(shops, { zaroor })
  }

  /** Of the same shops it asks again only with `zaroor`. */
  async checkShuruat(shops: readonly NamedShop[], { zaroor = false } = {}): Promise<void> {
    const isSame = keyOf(shops) === keyOf(this.shops)
    if (shops.length === 0 || (isSame && !zaroor)) return
    if (!isSame) this.haal = undefined
    this.shops = shops
    const stillCurrent = this.#latest.start()
    // On a slow line the list of chats needs it for itself.
    await when(() => !this.#groups.loading)
    if (!stillCurrent()) return
    const kept = this.#memory.read(DONE)
    const done = new Set<string>(Array.isArray(kept) ? kept : [])
    const haal = await loadShuruatHaal(this.questions(stillCurrent), shops, done)
    if (!stillCurrent()) return
    this.#memory.write(DONE, [...done])
    runInAction(() => {
      this.haal = mergeShuruatHaal(this.haal, haal)
    })
  }

  async recheckShuruat(): Promise<void> {
    await this.checkShuruat(this.shops, { zaroor: true })
  }

  /** What is left of an old check asks nothing more. */
  private questions(isWanted: () => boolean): SetupQuestions {
    return {
      ask: async (path, query) => {
        const answer = isWanted() ? await this.#server.get(path, { query }) : undefined
        return answer?.success ? answer.data : undefined
      },
      stockState: async (shopId) => (isWanted() ? this.#stock.getSetupState(shopId) : undefined),
    }
  }

  private forgetUser() {
    this.#latest.drop()
    this.haal = undefined
    this.shops = []
    this.#revision = 0
  }
}

const keyOf = (shops: readonly NamedShop[]) => shops.map(({ id }) => id).join()
