import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import type { CashCollection } from '#data/money/cash/CashCollection.ts'
import type { CashRequest } from '#data/money/cash/CashRequest.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { cashDecision } from '#data/money/cash/cashDecision.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import type { TenantUser } from '#data/money/cash/TenantUser.ts'
import { CashAnswer } from './CashAnswer.ts'

export type CashListName =
  | 'balance'
  | 'team'
  | 'users'
  | 'requests'
  | 'pendingRequests'
  | 'collections'
  | 'submissions'
  | 'pendingSubmissions'
  | 'history'

interface SubmissionsQuery {
  /** Whoever the server lets him see unless given. */
  readonly userId?: string | undefined
  readonly status?: 'pending' | 'approved' | 'rejected' | undefined
  readonly limit: number
}

type Waiting = CashRequest | CashCollection | CashSubmission
type Reading<T> = ConstructorParameters<typeof Load<T>>[1]

/**
 * The lists of the older cash screens, each once for all who show it. A screen takes its own by `useCashList`, and it
 * loads when it is first shown. Whatever changes cash says by `stale` which of them are old.
 */
export class CashLists extends InApp {
  readonly #cash = this.app.get(CashClient)
  readonly #deposits = this.app.get(DepositClient)
  readonly #lists = new Map<string, { readonly name: CashListName; readonly list: Load<unknown> }>()
  /** How many show each of them. */
  readonly #shown = new Map<Load<unknown>, number>()
  readonly #answers = new Map<string, CashAnswer>()

  constructor(app: App) {
    super(app)
    app.session.onChange(() => {
      this.#lists.clear()
      this.#answers.clear()
    })
  }

  /** All that the user holds, in rupees. */
  balance = (): Load<number> => this.#list('balance', [], (kept) => kept.get(CashClient).getBalance())

  /** What everybody holds. */
  team = (): Load<TeamCashBalance[]> => this.#list('team', [], (kept) => kept.get(CashClient).getTeamBalances())

  /** Whom one may ask for cash. */
  users = (): Load<TenantUser[]> => this.#list('users', [], (kept) => kept.get(CashClient).getTenantUsers())

  requests = (filter: 'sent' | 'received', status?: string): Load<CashRequest[]> =>
    this.#list('requests', [filter, status], (kept) => kept.get(CashClient).getRequests(filter, status))

  /** Requests of others: nobody answers his own. */
  pendingRequests = (shopId: string): Load<CashRequest[]> =>
    this.#list('pendingRequests', [shopId], async (kept) =>
      this.#ofOthers(await kept.get(CashClient).getPendingRequests(shopId), ({ requester }) => requester.id),
    )

  /** Cash that others have handed over in this shop, and that isn't accepted yet. */
  collections = (shopId: string): Load<CashCollection[]> =>
    this.#list('collections', [shopId], async (kept) =>
      this.#ofOthers(await kept.get(CashClient).getCollections(shopId), ({ fromUserId }) => fromUserId),
    )

  submissions = ({ userId, status, limit }: SubmissionsQuery): Load<CashSubmission[]> =>
    this.#list('submissions', [userId, status, limit], (kept) =>
      kept.get(DepositClient).getSubmissions({ userId, status, limit }),
    )

  /** The deposits of all shops unless one is named. */
  pendingSubmissions = (shopId = ''): Load<CashSubmission[]> =>
    this.#list('pendingSubmissions', [shopId], (kept) =>
      kept.get(DepositClient).getSubmissions({ shopId, status: 'pending' }),
    )

  /** The user's own ledger, newest first. */
  history = (limit: number, shopId?: string): Load<CashTransaction[]> =>
    this.#list('history', [limit, shopId], (kept) => kept.get(CashClient).getHistory(limit, shopId))

  /** For as long as a screen shows it. Answers what ends that. */
  show(list: Load<unknown>): () => void {
    const before = this.#shown.get(list) ?? 0
    this.#shown.set(list, before + 1)
    // A list that no screen shows isn't told that it has become old.
    if (before === 0) void list.load()
    return () => {
      const left = this.#shown.get(list)! - 1
      if (left > 0) this.#shown.set(list, left)
      else this.#shown.delete(list)
    }
  }

  /** They load anew: at once where somebody looks at them, else when they are shown again. */
  async stale(...names: readonly CashListName[]): Promise<void> {
    const old = [...this.#lists.values()].filter(({ name, list }) => names.includes(name) && this.#shown.has(list))
    await Promise.all(old.map(({ list }) => list.load()))
  }

  /** Whatever a dashboard shows. */
  refreshAll = (): Promise<void> =>
    this.stale('balance', 'team', 'history', 'pendingSubmissions', 'submissions', 'collections', 'pendingRequests')

  /** One for each entry, on whichever screen it stands. */
  answerTo(about: Waiting): CashAnswer {
    const answer = this.#answers.get(about.id) ?? new CashAnswer(this.app, this.#decide(about))
    this.#answers.set(about.id, answer)
    return answer
  }

  #decide(about: Waiting) {
    return async (saving: SureSave, reason: string | undefined) => {
      const isDeposit = 'receiptPhotoUrl' in about
      const end = isDeposit
        ? await this.#deposits.decide(saving, { id: about.id, shopId: '', userId: about.createdById }, reason)
        : await cashDecision(this.#cash, saving, about, reason)
      const kind = isDeposit ? 'deposit' : 'fromUserId' in about ? 'collection' : 'request'
      if (end === 'saved') void this.stale(...LISTED[kind], ...(reason === undefined ? MOVED : []))
      return end
    }
  }

  hasAsked() {
    void this.stale('requests', 'pendingRequests', 'history')
  }

  #ofOthers<T>(answer: ApiResponse<T[]>, by: (one: T) => string): ApiResponse<T[]> {
    const me = this.app.session.getUserId()
    return answer.data ? ApiResponse.done(answer.data.filter((one) => by(one) !== me)) : answer
  }

  #list<T>(name: CashListName, readBy: readonly unknown[], read: Reading<T>): Load<T> {
    const key = JSON.stringify([name, ...readBy.map((one) => one ?? '')])
    const known = this.#lists.get(key)?.list
    if (known) return known as Load<T>
    const list = new Load(this.app, read)
    this.#lists.set(key, { name, list })
    return list
  }
}

/** Where an entry stands that somebody has decided about. */
const LISTED = {
  request: ['requests', 'pendingRequests', 'history'],
  collection: ['collections', 'history'],
  deposit: ['submissions', 'pendingSubmissions'],
} as const satisfies Record<string, readonly CashListName[]>

/** What else is another one once cash has changed hands. */
const MOVED = ['balance', 'team', 'users', 'history'] as const satisfies readonly CashListName[]
