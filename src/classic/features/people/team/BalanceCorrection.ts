import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { typedBalance } from '#core/money/typedBalance.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import { NOT_SAID, type SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { type AdminBalanceResult, CashClient } from '#data/money/cash/CashClient.ts'
import { CashLists } from '#data/money/cash/CashLists.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'

/** What somebody holds from now on, whatever he held. */
export class BalanceCorrection extends InApp {
  balance = ''
  reason = ''
  notes = ''
  /** What he held at the last look, in rupees. undefined: nobody knows yet. */
  held: number | undefined = undefined
  private answer: AdminBalanceResult | undefined = undefined
  readonly #userId: string
  readonly #cash = this.app.get(CashClient)
  readonly #lists = this.app.get(CashLists)
  readonly #news = this.app.get(CashNews)
  readonly #saving: ComparedSave<number>

  constructor(app: App, userId: string) {
    super(app)
    this.#userId = userId
    this.#saving = new ComparedSave(app)
    makeState(this)
  }

  get saving(): SureSave {
    return this.#saving.saving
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

  /**
   * Answers what he held before, and what he holds now. `isMeant` gets what he holds, where that isn't what was shown:
   * what he has taken in or handed over meanwhile would be gone, or there twice.
   */
  async send(
    isMeant: (held: number) => Promise<boolean | undefined>,
  ): Promise<{ readonly previous: number; readonly now: number } | undefined> {
    const { newBalance, reason } = this
    let shown = this.held
    if (newBalance === undefined || !reason) return undefined
    const notes = this.notes.trim()
    const end = await this.#saving.save({
      see: this.look,
      hindrance: async () => {
        const held = this.#saving.before!
        const isSeen = shown !== undefined && toPaise(held) === toPaise(shown)
        if (!isSeen && !(await isMeant(held))) return ApiResponse.notSent(NOT_SAID)
        shown = held
        return undefined
      },
      send: async () => this.heard(await this.#cash.setBalance(this.#userId, { newBalance, reason, notes })),
      // Has he sold meanwhile, nobody can say: sent again, it would wipe out that sale.
      isDone: (now, before) => {
        if (toPaise(now) === toPaise(newBalance)) return true
        return toPaise(now) === toPaise(before) ? false : undefined
      },
    })
    if (end !== 'saved') return undefined
    void this.#lists.stale('balance', 'team', 'users', 'history')
    this.#news.raise()
    const { answer } = this
    return {
      previous: answer?.previousBalance ?? this.#saving.before ?? 0,
      now: answer?.newBalance ?? newBalance,
    }
  }

  private heard(response: ApiResponse<AdminBalanceResult>): ApiResponse {
    this.answer = response.isSuccess ? response.data : undefined
    if (this.answer?.success !== false) return response
    return new ApiResponse({ success: false, statusCode: 400, said: this.answer.message })
  }

  async look(): Promise<number | undefined> {
    const { isSuccess, data } = await this.#cash.getTenantUsers()
    const found = isSuccess ? data?.find(({ id }) => id === this.#userId) : undefined
    this.see(found?.currentBalance)
    return found?.currentBalance
  }

  private see(held: number | undefined) {
    this.held = held ?? this.held
  }
}
