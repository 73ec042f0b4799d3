import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { atEachMidnight } from '#core/async/atEachMidnight.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { KeptReading } from '#core/server/KeptReading.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { followShops } from '#data/chat/chat/followShops.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { type CashCollection, isFor } from '#data/money/cash/CashCollection.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { cashDecision } from '#data/money/cash/cashDecision.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { type KhateSalesSummary, readSalesSummary } from '#data/sales/periods/salesSummary.ts'
import { isSameRange, type V2BikriRange, windowKey, windowQuery } from '#data/sales/periods/V2BikriRange.ts'
import { V2BikriYaad } from '#data/sales/periods/V2BikriYaad.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { isBalanceUnconfirmed } from './isBalanceUnconfirmed.ts'

const NEWEST = 20

/** What the calls about cash have answered, shown together. undefined: the call has failed, or wasn't made. */
export interface KhateCash {
  /** All that the user holds, in rupees. */
  readonly balance: number | undefined
  /** `balance` isn't only what the user holds of the shop in view. */
  readonly isOfSeveralShops: boolean
  /** Nobody has confirmed what he holds of this shop. */
  readonly isUnconfirmed: boolean
  /** What of `balance` lies in the bank already, and waits for approval. In rupees. */
  readonly takenToBank: number | undefined
  /** The last deposit that was approved. */
  readonly deposit: CashSubmission | undefined
  readonly team: readonly TeamCashBalance[] | undefined
  /** Newest first. */
  readonly ledger: readonly CashTransaction[] | undefined
  readonly waiting: readonly CashCollection[] | undefined
  /** At least one of the calls has failed. */
  readonly isPartial: boolean
}

/** The cash of one shop, or the user's own of all, and what the shop has sold in a period. */
export class KhateState extends InApp {
  range: V2BikriRange
  cash: Load<KhateCash>
  /** Missing while all shops are in view. */
  sales: Load<KhateSalesSummary> | undefined = undefined
  private salesKey = ''
  /** Hand-overs that are being accepted, or whose answer was lost. */
  private accepting: ReadonlyMap<string, SureSave> = new Map()
  private isFollowing = false
  #isShown = false
  readonly #shopId: string
  readonly #memory = this.app.get(V2BikriYaad)

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.range = this.#memory.range
    this.cash = this.newCash()
    if (shopId) this.renewSales()
    makeState<this, 'accepting' | 'newCash'>(this, {
      range: observableRef,
      cash: observableRef,
      sales: observableRef,
      accepting: observableRef,
      newCash: false,
      isOfNow: false,
    })
  }

  /** Whether the sales are those of this moment: at midnight "yesterday" becomes another day. */
  isOfNow = (): boolean => !this.sales || this.salesKey === windowKey(this.range, this.#now)

  /** The cash loads for the first time: there are neither figures nor a failure to show. */
  get isCashComing(): boolean {
    return this.cash.value === undefined && !this.cash.hasFailed
  }

  /** To be run while the tab is shown. `rest` ends when no finger is near. */
  start(rest = async () => {}): () => void {
    const { lifecycle } = this.app.platform
    this.#isShown = true
    return endAll([
      () => {
        this.#isShown = false
      },
      atEachMidnight(() => void (this.isOfNow() || this.loadSales()), this.app.get(ServerClock)),
      lifecycle.onChange((state) => void (state === 'front' && this.refresh())),
      followShops(this.app, [this.#shopId], {
        isBusy: () => this.isFollowing || this.cash.isLoading || this.sales?.isLoading === true,
        renew: () => void this.follow(rest),
        otherNews: () => this.app.get(CashNews).revision + this.app.get(SalesTaazgi).revision,
      }),
    ])
  }

  /** Loads all anew, and takes the old figures away: the user may just have changed them. */
  async load(): Promise<void> {
    if (!isUnasked(this.cash)) {
      this.cash.stop()
      this.cash = this.newCash()
    }
    await Promise.all([this.loadSales(), this.cash.load()])
  }

  /** Loads all anew, but keeps the old figures until the new ones have come: the user has changed nothing. */
  async refresh(): Promise<void> {
    await Promise.all([this.refreshSales(), this.cash.load()])
  }

  async refreshSales(): Promise<void> {
    await (this.isOfNow() ? this.sales?.load() : this.loadSales())
  }

  /**
   * Brings what colleagues have entered, approved or sent back. The user hasn't asked for it, so it waits until no
   * finger is near: if the rows moved under his, he would accept another hand-over than he means. And if one call
   * fails, the old figures stay.
   */
  private async follow(rest: () => Promise<void>): Promise<void> {
    this.isFollowing = true
    const { cash } = this
    const isSameSession = this.app.session.sameAsNow()
    const isWanted = () => this.#isShown && isSameSession()
    const newer = this.newCash()
    const isWhole = (value = newer.fresh) => value && (!value.isPartial || cash.value?.isPartial)
    // A second try is made here, so that what it brings also waits until no finger is near.
    const loadNewer = async () => {
      await newer.load()
      if (!isWhole() && isWanted()) await newer.load()
    }
    await Promise.all([this.isOfNow() && this.sales?.load(), loadNewer()])
    await rest()
    const [value, readAt] = [newer.fresh, newer.readAt]
    runInAction(() => {
      this.isFollowing = false
      // The user may have loaded all anew himself.
      if (cash !== this.cash || cash.isLoading || (cash.readAt && readAt && cash.readAt > readAt)) return
      if (value && isWhole()) cash.take(value, readAt)
      // The figures on the page are known to be old by now. If this last try fails as well, the page says so.
      else if (isWanted()) void cash.load()
    })
  }

  async loadSales(): Promise<void> {
    if (!this.#shopId) return
    if (!this.sales || !isUnasked(this.sales) || !this.isOfNow()) this.renewSales()
    await this.sales?.load()
  }

  /** Called when the tab is gone. */
  stop() {
    this.cash.stop()
    this.sales?.stop()
  }

  async show(range: V2BikriRange): Promise<void> {
    if (isSameRange(range, this.range)) return
    this.#memory.remember(range)
    this.range = range
    await this.loadSales()
  }

  isForMe = (handover: CashCollection): boolean => isFor(handover, this.app.session.getUserId())

  savingOf = ({ id }: CashCollection): SureSave | undefined => this.accepting.get(id)

  get isAccepting(): boolean {
    return [...this.accepting.values()].some(({ state }) => state === 'saving')
  }

  /** Says that the cash has arrived. From then on this user answers for it. */
  async accept(handover: CashCollection): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    if (this.isAccepting) return undefined
    const { id } = handover
    const saving = this.accepting.get(id) ?? new SureSave(this.app)
    this.accepting = new Map([...this.accepting, [id, saving]])
    const end = await cashDecision(this.app.get(CashClient), saving, handover)
    if (end && end !== 'unknown') {
      runInAction(() => {
        this.accepting = new Map([...this.accepting].filter(([one]) => one !== id))
      })
    }
    return end
  }

  get #now(): Date {
    return this.app.get(ServerClock).now()
  }

  private renewSales() {
    const now = this.#now
    const window = windowQuery(this.range, now)
    this.sales?.stop()
    this.sales = new Load(this.app, (kept) => readSalesSummary(kept.get(ApiClient), this.#shopId, window))
    this.salesKey = windowKey(this.range, now)
  }

  private newCash(): Load<KhateCash> {
    return new Load(this.app, (kept) => (this.#shopId ? readCash(kept, this.#shopId) : readBalance(kept)))
  }
}

/**
 * A `Load` that was never started is kept: a new one in its place would have the whole page drawn twice before the
 * first call leaves.
 */
const isUnasked = ({ value, isLoading, hasFailed }: Load<unknown>) => value === undefined && !isLoading && !hasFailed

async function readBalance(kept: KeptReading): Promise<KhateCash | undefined> {
  const [{ data: balance }, { data: takenToBank }] = await Promise.all([
    kept.get(CashClient).getBalance(),
    kept.get(DepositClient).getTakenToBank(),
  ])
  if (balance === undefined) return undefined
  const nothing = { deposit: undefined, team: undefined, ledger: undefined, waiting: undefined }
  const isPartial = takenToBank === undefined
  return { ...nothing, balance, takenToBank, isOfSeveralShops: false, isUnconfirmed: false, isPartial }
}

/** Each call may fail by itself. Only when none is answered is there nothing to show. */
async function readCash(kept: KeptReading, shopId: string): Promise<KhateCash | undefined> {
  const cash = kept.get(CashClient)
  const answers = await Promise.all([
    cash.getBalance(),
    cash.getTeamBalances(shopId),
    cash.getHistory(NEWEST, shopId),
    cash.getCollections(shopId),
    cash.getHolding(shopId),
    kept.get(DepositClient).getSubmissions({ shopId, status: 'approved', limit: NEWEST }),
    kept.get(DepositClient).getTakenToBank(),
  ])
  const hasAnswer = ({ success, data }: ApiResponse) => success && data !== undefined
  if (!answers.some(hasAnswer)) return undefined
  const [balance, team, ledger, waiting, holding, deposits, takenToBank] = answers
  return {
    balance: balance.data,
    isOfSeveralShops: [balance, holding].every(hasAnswer) && balance.data !== (holding.data?.currentBalance ?? 0),
    isUnconfirmed: isBalanceUnconfirmed(holding.data ?? {}),
    takenToBank: takenToBank.data,
    deposit: deposits.data?.toSorted(byDay)[0],
    team: team.data,
    ledger: ledger.data,
    waiting: waiting.data,
    isPartial: !answers.every(hasAnswer),
  }
}

/** The newest first; those of one day stay as the server lists them. */
const byDay = (a: CashSubmission, b: CashSubmission) => (b.day ?? '').localeCompare(a.day ?? '')
