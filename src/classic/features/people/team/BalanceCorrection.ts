import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import { typedBalance } from '#core/money/typedBalance.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import { NOT_SAID, type SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { type AdminBalanceResult, CashClient, type NewBalance } from '#data/money/cash/CashClient.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'

interface SentBalance extends NewBalance {
  /** What he held right before the first try. */
  readonly before: number
}

export interface Corrected {
  readonly id: string
  /** Whose accounts the user is looking at; missing where he looks at the person alone. */
  readonly shopId?: string | undefined
}

/** Answers whether the user means it. `elsewhere`: what would be gone that he holds in other shops. */
type AskWhetherMeant = (held: number, elsewhere?: number) => Promise<boolean | undefined>

/** What somebody holds from now on in all shops, whatever he held: the server sets no single one. */
export class BalanceCorrection extends InApp {
  balance = ''
  reason = ''
  notes = ''
  /** What he held at the last look, in rupees. undefined: nobody knows yet. */
  held: number | undefined = undefined
  /** The same for each shop in which he holds any. */
  ofShops: readonly TeamCashBalance[] | undefined = undefined
  private answer: AdminBalanceResult | undefined = undefined
  readonly work: Work
  readonly #userId: string
  readonly #shopId: string | undefined
  readonly #cash = this.app.get(CashClient)
  readonly #news = this.app.get(CashNews)
  readonly #save: LastingSave<SentBalance>
  #before = 0

  constructor(app: App, { id: userId, shopId }: Corrected) {
    super(app)
    this.#userId = userId
    this.#shopId = shopId || undefined
    this.#save = new LastingSave<SentBalance>(app, {
      form: 'balance',
      place: userId,
      read: (json) => ({
        newBalance: json.required('number', 'newBalance'),
        reason: json.required('text', 'reason'),
        notes: json.text('notes'),
        before: json.required('number', 'before'),
      }),
      send: async ({ before, ...sent }, id) => {
        this.#before = before
        return this.heard(await this.#cash.setBalance(userId, sent, id))
      },
      look: (sent) => this.#isSet(sent),
    })
    this.work = new Work(() => ({ balance: this.balance, reason: this.reason, notes: this.notes }))
    makeState(this)
  }

  get saving(): SureSave {
    return this.#save.saving
  }

  change(part: Partial<Pick<this, 'balance' | 'reason' | 'notes'>>) {
    Object.assign(this, part)
  }

  get newBalance(): number | undefined {
    return typedBalance(this.balance)
  }

  get isWhole(): boolean {
    return this.reason !== '' && this.newBalance !== undefined
  }

  get isOfSeveralShops(): boolean {
    const { ofShops = [] } = this
    return ofShops.length > 1 || ofShops.some((one) => this.#isElsewhere(one))
  }

  #isElsewhere = ({ shopId }: TeamCashBalance) => this.#shopId !== undefined && shopId !== this.#shopId

  /** A correction that was on its way when the app ended, or when he went back. */
  async bringBack(): Promise<void> {
    const sent = await this.#save.bringBack()
    if (sent) this.change({ balance: `${sent.newBalance}`, reason: sent.reason, notes: sent.notes ?? '' })
  }

  /**
   * Answers what he held before, and what he holds now. `isMeant` gets what he holds, where that isn't what was shown:
   * what he has taken in or handed over meanwhile would be gone, or there twice. It is asked, too, before cash of a shop
   * goes that the user isn't looking at.
   */
  async send(isMeant: AskWhetherMeant): Promise<{ readonly previous: number; readonly now: number } | undefined> {
    const { newBalance, reason, held: shown } = this
    if (newBalance === undefined || !reason) return undefined
    const end = await this.#save.save(async () => {
      const before = await this.look()
      // Without it nobody could tell afterwards whether a lost answer was a yes.
      if (before === undefined || (this.#shopId && !this.ofShops)) return ApiResponse.notSent()
      const isSeen = shown !== undefined && toPaise(before) === toPaise(shown)
      const elsewhere = sumRupees((this.ofShops ?? []).filter(this.#isElsewhere).map((one) => one.currentBalance))
      const isGone = newBalance < elsewhere
      if ((!isSeen || isGone) && !(await isMeant(before, isGone ? elsewhere : undefined)))
        return ApiResponse.notSent(NOT_SAID)
      return { newBalance, reason, notes: this.notes.trim(), before }
    })
    if (end !== 'saved') return undefined
    this.#news.raise()
    const { answer } = this
    return { previous: answer?.previousBalance ?? this.#before, now: answer?.newBalance ?? newBalance }
  }

  /** Has he sold meanwhile, nobody can say: sent again, it would wipe out that sale. */
  async #isSet({ newBalance, before }: SentBalance) {
    const held = await this.look()
    if (held === undefined) return undefined
    if (toPaise(held) === toPaise(newBalance)) return { isDone: true }
    return { isDone: toPaise(held) === toPaise(before) ? false : undefined }
  }

  private heard(response: ApiResponse<AdminBalanceResult>): ApiResponse {
    this.answer = response.success ? response.data : undefined
    if (this.answer?.success !== false) return response
    return new ApiResponse({ success: false, statusCode: 400, said: this.answer.message })
  }

  async look(): Promise<number | undefined> {
    const [{ success, data }, team] = await Promise.all([this.#cash.getTenantUsers(), this.#cash.getTeamBalances()])
    const found = success ? data?.find(({ id }) => id === this.#userId) : undefined
    this.see(found?.currentBalance, team.success ? team.data : undefined)
    return found?.currentBalance
  }

  private see(held: number | undefined, team: readonly TeamCashBalance[] | undefined) {
    this.held = held ?? this.held
    this.ofShops = team?.filter(({ userId, currentBalance }) => userId === this.#userId && currentBalance !== 0)
  }
}
