import type { App } from '#core/App.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { NOT_SAID, SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'

type DecisionEnd = 'approved' | 'rejected' | 'cancelled'

/**
 * An approval sets what was asked for, whatever has changed since. So it looks right before it goes: true when nothing has,
 * or the user means it all the same; undefined when nobody can say now.
 */
export type MayApprove = () => Promise<boolean | undefined>

interface Asked {
  readonly send: (end: DecisionEnd, reason: string, id: EntryId) => Promise<ApiResponse>
  /** As the server has it now; undefined when that can't be said. */
  readonly statusNow: () => Promise<string | undefined>
  readonly mayApprove?: MayApprove | undefined
}

/** What is decided about one request that waits. What nobody knows about can't be answered in the other way. */
export class StockDecision {
  readonly saving: SureSave
  #end: DecisionEnd = 'approved'
  readonly #asked: Asked
  readonly #news: StockTaazgi

  constructor(app: App, asked: Asked) {
    this.#asked = asked
    this.#news = app.get(StockTaazgi)
    this.saving = new SureSave(app)
  }

  /** Answers what the server has now, which after a lost answer is the first decision; undefined when it has none. */
  async decide(end: DecisionEnd, reason = ''): Promise<DecisionEnd | undefined> {
    if (!this.saving.locked) this.#end = end
    const wanted = this.#end
    const { send, statusNow, mayApprove } = this.#asked
    const ended = await this.saving.save(
      async (id) => {
        const isMeant = wanted !== 'approved' || !mayApprove || (await mayApprove())
        return isMeant ? send(wanted, reason, id) : ApiResponse.notSent(isMeant === false ? NOT_SAID : undefined)
      },
      async () => {
        const status = await statusNow()
        return status === undefined ? undefined : { isDone: status === wanted }
      },
    )
    if (ended !== 'saved') return undefined
    if (wanted === 'approved') this.#news.raise()
    return wanted
  }
}

const STATUSES = ['pending', 'approved', 'rejected'] as const
export type RequestStatus = (typeof STATUSES)[number]

interface Listed {
  readonly kind: 'product-change-requests' | 'stock-update-requests'
  readonly method: 'post' | 'put'
  readonly mayApprove?: MayApprove | undefined
  readonly list: (status: RequestStatus) => Promise<ApiResponse<readonly { readonly id: string }[]>>
}

/** About a request that the server only lists, by its status. */
export function listedDecision(app: App, id: string, { kind, method, mayApprove, list }: Listed): StockDecision {
  const server = app.get(ApiClient)
  return new StockDecision(app, {
    mayApprove,
    send: (end, reason, requestId) => {
      const [step, said] = end === 'approved' ? ['approve', {}] : ['reject', { reason }]
      return server[method](apiPath`/api/inventory/${kind}/${id}/${step}`, { body: withRequestId(said, requestId) })
    },
    statusNow: async () => {
      for (const status of STATUSES) {
        const { success, data = [] } = await list(status)
        if (!success) return undefined
        if (data.some((one) => one.id === id)) return status
      }
      return undefined
    },
  })
}
