import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees, sumRupees, toPaise } from '#core/money/rupees.ts'
import { typedBalance } from '#core/money/typedBalance.ts'
import type { SentTry } from '#core/pending/Booking.ts'
import { Entry } from '#core/pending/Entry.ts'
import { NOT_SAID, type SureSave } from '#core/pending/SureSave.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { type AdminBalanceResult, CashClient, type NewBalance } from '#data/money/cash/CashClient.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { peopleTexts } from '../texts/index.ts'

interface SentBalance extends NewBalance {
  /** What an older version has kept with it: what he held right before. */
  readonly before?: number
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
  readonly entry: Entry<SentBalance, number>
  readonly #userId: string
  readonly #shopId: string | undefined
  readonly #cash = this.app.get(CashClient)
  readonly #news = this.app.get(CashNews)
  #before = 0
  /** What the page showed when he tapped. */
  #shown: number | undefined
  #isMeant: AskWhetherMeant = async () => undefined

  constructor(app: App, { id: userId, shopId }: Corrected) {
    super(app)
    this.#userId = userId
    this.#shopId = shopId || undefined
    this.entry = new Entry<SentBalance, number>(app, {
      form: `balance|${userId}`,
      typed: typedIn(this, 'balance', 'reason', 'notes'),
      waits: false,
      day: 'none',
      request: () => ({ newBalance: this.newBalance ?? 0, reason: this.reason, notes: this.notes.trim() }),
      before: async () => {
        const held = await this.look()
        return this.#shopId && !this.ofShops ? undefined : held
      },
      look: this.#isSet,
      ask: this.#unlessMeant,
      send: async ({ before: _, ...sent }, id, { before = 0 }) => {
        this.#before = before
        return this.heard(await this.#cash.setBalance(userId, sent, id))
      },
      onSaved: () => this.#news.raise(),
      older: [{ name: 'balance', place: userId, typed: typedOf }],
    })
    makeState(this, { entry: false })
  }

  get saving(): SureSave {
    return this.entry.saving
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

  /**
   * Answers what he held before, and what he holds now. `isMeant` gets what he holds, where that isn't what was shown:
   * what he has taken in or handed over meanwhile would be gone, or there twice. It is asked, too, before cash of a shop
   * may go that the user isn't looking at.
   */
  async send(isMeant: AskWhetherMeant): Promise<{ readonly previous: number; readonly now: number } | undefined> {
    const { newBalance } = this
    if (newBalance === undefined || !this.reason) return undefined
    this.#shown = this.held
    this.#isMeant = isMeant
    if ((await this.entry.save()) !== 'saved') return undefined
    const { answer } = this
    return { previous: answer?.previousBalance ?? this.#before, now: answer?.newBalance ?? newBalance }
  }

  #unlessMeant = async ({ newBalance }: SentBalance): Promise<ApiResponse | undefined> => {
    const { held = 0, ofShops = [] } = this
    const isSeen = this.#shown !== undefined && toPaise(held) === toPaise(this.#shown)
    const elsewhere = sumRupees(ofShops.filter(this.#isElsewhere).map((one) => one.currentBalance))
    // In one shop's accounts people type what lies there: it is nearer to that than to what he holds in all.
    const isOfThisShop = Math.abs(newBalance - sumRupees([held, -elsewhere])) < Math.abs(newBalance - held)
    const isGone = elsewhere > 0 && (newBalance < elsewhere || isOfThisShop)
    if (isSeen && !isGone) return undefined
    return (await this.#isMeant(held, isGone ? elsewhere : undefined)) ? undefined : ApiResponse.notSent(NOT_SAID)
  }

  /** Has he sold meanwhile, only the user can say: sent again, it would wipe out that sale. */
  #isSet = async (sent: SentBalance, { before = sent.before }: SentTry<number>) => {
    const held = await this.look()
    if (held === undefined || before === undefined) return undefined
    this.#before = before
    if (toPaise(held) === toPaise(sent.newBalance)) return true
    if (toPaise(held) === toPaise(before)) return false
    return this.app.get(Bhasha).of(peopleTexts).heldThenAndNow(formatExactRupees(held), formatExactRupees(before))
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

const typedOf = ({ newBalance, reason, notes = '' }: SentBalance) => ({ balance: `${newBalance}`, reason, notes })
