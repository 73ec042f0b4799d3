import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import { typedBalance } from '#core/money/typedBalance.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { byPerson, type TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { CashLists } from './CashLists.ts'

type Team = readonly TeamCashBalance[]

/** What several people hold from now on, whatever they held. */
export class BalanceReset extends InApp {
  isForAll = true
  balance = '0'
  reason = ''
  notes = ''
  /** What the chosen ones held at the last look; undefined until one was needed. */
  seen: Team | undefined = undefined
  readonly saving: SureSave
  readonly team: Team
  private chosen: ReadonlySet<string>
  readonly #cash = this.app.get(CashClient)
  readonly #lists = this.app.get(CashLists)

  constructor(app: App, team: Team) {
    super(app)
    this.team = team
    this.chosen = new Set(team.map(({ userId }) => userId))
    this.saving = new SureSave(app)
    makeState<this, 'chosen'>(this, { saving: false, team: false, seen: observableRef, chosen: observableRef })
  }

  change(fields: Partial<Pick<this, 'balance' | 'reason' | 'notes'>>) {
    Object.assign(this, fields)
  }

  /** Switched on, everybody is chosen anew. Switched off, nobody is taken out. */
  setForAll(isForAll: boolean) {
    this.isForAll = isForAll
    if (isForAll) this.chosen = new Set(this.team.map(({ userId }) => userId))
  }

  choose(userId: string, isChosen: boolean) {
    this.chosen = new Set(isChosen ? [...this.chosen, userId] : [...this.chosen].filter((id) => id !== userId))
  }

  isChosen = (userId: string): boolean => this.chosen.has(userId)

  get members(): Team {
    return this.isForAll ? this.team : this.team.filter(({ userId }) => this.chosen.has(userId))
  }

  /** In rupees: what they hold together. */
  get total(): number {
    return sumRupees(this.members.map(({ currentBalance }) => currentBalance))
  }

  /** In rupees, for each of them. */
  get newBalance(): number {
    return typedBalance(this.balance) ?? 0
  }

  get isWhole(): boolean {
    const isAmount = typedBalance(this.balance) !== undefined
    return isAmount && this.reason !== '' && this.members.length > 0
  }

  /** Answers for how many it is done. */
  async send(): Promise<number | undefined> {
    const { members, newBalance, reason, isForAll } = this
    // Nobody named is everybody.
    if (!this.saving.locked && !this.isWhole) return undefined
    let count = members.length
    const ids = isForAll ? [] : members.map(({ userId }) => userId)
    const notes = this.notes.trim()
    const end = await this.saving.save(
      async (id) => {
        const hindrance = await this.#hindrance(members, newBalance)
        if (hindrance) return hindrance
        const answer = await this.#cash.bulkReset(ids, { newBalance, reason, notes }, id)
        count = answer.data ?? count
        return answer
      },
      async () => {
        const { data } = await this.#cash.getTeamBalances()
        return data && this.look(byPerson(data), members, newBalance)
      },
    )
    if (end === 'saved' || this.saving.refusal) void this.#lists.refreshAll()
    return end === 'saved' ? count : undefined
  }

  /** The sheet may have stood open: what somebody has sold since then, or who has joined, would go unseen. */
  async #hindrance(members: Team, newBalance: number): Promise<ApiResponse | undefined> {
    const { data } = await this.#cash.getTeamBalances()
    if (!data) return ApiResponse.notSent()
    const now = byPerson(data)
    const isAsSeen = this.look(now, members, newBalance) && (!this.isForAll || now.length === this.team.length)
    return isAsSeen ? undefined : new ApiResponse({ success: false, statusCode: 400, reason: 'changed' })
  }

  /** Has somebody sold meanwhile, nobody can say: sent again, it would wipe out that sale. */
  private look(now: Team, members: Team, newBalance: number): { readonly isDone: boolean } | undefined {
    const held = new Map(now.map(({ userId, currentBalance }) => [userId, toPaise(currentBalance)]))
    this.seen = now.filter(({ userId }) => members.some((one) => one.userId === userId))
    const holds = (userId: string, rupees: number) => (held.get(userId) ?? 0) === toPaise(rupees)
    if (members.every(({ userId }) => holds(userId, newBalance))) return { isDone: true }
    const isUntouched = members.every(({ userId, currentBalance }) => holds(userId, currentBalance))
    return isUntouched ? { isDone: false } : undefined
  }
}
