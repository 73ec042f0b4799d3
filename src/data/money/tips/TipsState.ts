import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { isUuid } from '#core/ids/uuid.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { SureStep } from '#core/pending/SureStep.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday, mondayOf } from '#core/time/businessDay.ts'
import { shopMidnight } from '#core/time/shopTime.ts'
import { type CreateTipRequest, TipsService } from './TipsService.ts'
import type { PayoutStatus, TipEntry, TipPayout, TipPool, TipsSummary } from './tipRecords.ts'

const MINUTE_MS = 60_000

/** Where a payout stands after each step, and what may have become of it since. */
const AFTER = {
  approve: ['approved', 'processing', 'paid'],
  pay: ['paid'],
  cancel: ['cancelled'],
} as const satisfies Record<string, readonly PayoutStatus[]>

/** The tips of one shop in this week; without a shop, those of all. */
export class TipsState extends InApp {
  readonly shopId: string | undefined
  readonly tips: Load<readonly TipEntry[]>
  readonly summary: Load<TipsSummary>
  readonly pools: Load<readonly TipPool[]>
  readonly payouts: Load<readonly TipPayout[]>
  readonly #service = this.app.get(TipsService)
  readonly #clock = this.app.get(ServerClock)
  readonly #steps = new Map<string, SureStep<keyof typeof AFTER>>()
  #pooledIn: string | undefined
  readonly #closings = new Map<string, SureSave>()

  constructor(app: App, shopId: string | undefined) {
    super(app)
    const service = this.#service
    this.shopId = shopId
    this.tips = new Load(app, () => service.getTips(this.#thisWeek()))
    this.summary = new Load(app, () => service.getTipsSummary(this.#thisWeek()))
    this.pools = new Load(app, () => service.getActivePools(shopId))
    this.payouts = new Load(app, () => service.getPayouts(shopId))
  }

  refresh = async (): Promise<void> => {
    const { tips, summary, pools, payouts, shopId } = this
    const all = [tips, pools, payouts, ...(shopId ? [summary] : [])]
    await Promise.all(all.map((load) => load.load()))
  }

  readonly newTip: Booking<CreateTipRequest> = {
    ...knownByList(async (tip) => {
      // One that doesn't tell whose it is proves nothing: under its own id this one can simply go again.
      const isSame = ({ amount, isPooled, createdBy }: TipEntry) =>
        createdBy !== '' && amount === tip.amount && isPooled === tip.addToPool
      // Of no period: its edge may lie between the phone's clock and the server's.
      const { data } = await this.#service.getTips({ shopId: tip.shopId })
      return data?.filter(isSame).map(({ id, createdBy, createdAt: at }) => ({ id, by: createdBy, at }))
    }),
    send: async (tip, id) => {
      const answer = await this.#service.createTip(tip, id)
      this.#pooledIn = answer.data?.poolId
      return answer
    },
    onSaved: () => void this.refresh(),
  }

  /** The pool that got the last tip, as far as the server has told. */
  get pooledIn(): TipPool | undefined {
    return this.pools.value?.find(({ id }) => id === this.#pooledIn)
  }

  /** Without one a tip would be in no pool, and shared out by nobody. */
  get hasPool(): boolean {
    return this.pools.value?.length !== 0
  }

  /** What is done to a payout as it stands now: whatever has changed since brings a new one. */
  stepOn({ id, status }: TipPayout): SureStep<keyof typeof AFTER> {
    const usual = status === 'pending' ? 'approve' : 'pay'
    return getOrMake(this.#steps, `${id} ${status}`, () => new SureStep(this.app, usual))
  }

  closingOf = ({ id }: TipPool): SureSave => getOrMake(this.#closings, id, () => new SureSave(this.app))

  approve = (payout: TipPayout) => this.#move(payout, 'approve', this.#service.approvePayout)
  pay = (payout: TipPayout) => this.#move(payout, 'pay', this.#service.markPayoutPaid)
  cancel = (payout: TipPayout) => this.#move(payout, 'cancel', this.#service.cancelPayout)

  close = (pool: TipPool) =>
    this.#told(
      this.closingOf(pool).save(
        (id) => this.#service.closePool(pool.id, id),
        async () => {
          const { data } = await this.#service.getActivePools(pool.shopId)
          return data && { isDone: !data.some(({ id }) => id === pool.id) }
        },
      ),
    )

  #move(payout: TipPayout, kind: keyof typeof AFTER, send: (payout: string, id: EntryId) => Promise<ApiResponse>) {
    const look = async () => {
      const { data } = await this.#service.getPayouts(payout.shopId)
      const now = data?.find(({ id }) => id === payout.id)
      // Told that it is marked, he would think that the staff has its money from him alone.
      const isOthers = kind === 'pay' && isUuid(now?.paidBy) && now?.paidBy !== this.app.session.getUserId()
      return now && { isDone: !isOthers && (AFTER[kind] as readonly PayoutStatus[]).includes(now.status) }
    }
    return this.#told(this.stepOn(payout).take(kind, (id) => send(payout.id, id), look))
  }

  async #told<End>(work: Promise<End>): Promise<End> {
    const end = await work
    if (end === 'saved') void this.refresh()
    return end
  }

  /** Until now, at each load: the app may have been open for weeks. */
  #thisWeek() {
    const now = this.#clock.now()
    const from = shopMidnight(mondayOf(businessToday(now)))
    // The server's own clock is a little ahead of what is known of it, and a tip of just now belongs to the list.
    return { shopId: this.shopId, from, to: new Date(now.getTime() + MINUTE_MS) }
  }
}
