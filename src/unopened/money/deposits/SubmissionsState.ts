import { observable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import type { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { CashLists } from '#unopened/money/cash/CashLists.ts'

export type SubmissionFilter = 'all' | 'pending' | 'approved' | 'rejected'
export type Decision = 'approve' | 'reject'

interface Begun {
  readonly decision: Decision
  readonly saving: SureSave
}

const RELOAD_MS = 10_000
const MOST = 100

/** The user's own deposits, and those of one shop that wait for an approval. */
export class SubmissionsState extends InApp {
  filter: SubmissionFilter = 'all'
  mine: Load<CashSubmission[]>
  readonly waiting: Load<CashSubmission[]>
  readonly shopId: string
  readonly mayApprove: boolean
  readonly #lists = this.app.get(CashLists)
  #endMine = () => {}
  /** Each decision belongs to its deposit, wherever the list has moved that meanwhile. */
  readonly #begun = observable.map<string, Begun>(undefined, { deep: false })

  constructor(app: App, shopId: string, mayApprove: boolean) {
    super(app)
    this.shopId = shopId
    this.mayApprove = mayApprove
    this.mine = this.mineOf('all')
    this.waiting = this.#lists.pendingSubmissions(shopId)
    makeState<this, 'mineOf'>(this, {
      mine: observableRef,
      waiting: false,
      shopId: false,
      mayApprove: false,
      mineOf: false,
      begun: false,
    })
  }

  /** The badge counts his own, too; another has to decide on them. */
  get othersWaiting(): readonly CashSubmission[] | undefined {
    const me = this.app.session.getUserId()
    return this.waiting.value?.filter(({ createdById }) => createdById !== me)
  }

  /** While the page is there: both lists again and again, as long as somebody looks at them. */
  start(isOnTop: () => boolean): () => void {
    const { clock, lifecycle } = this.app.platform
    const reload = () => void (lifecycle.state === 'front' && isOnTop() && this.load())
    this.#endMine = this.#lists.show(this.mine)
    const endWaiting = this.mayApprove ? this.#lists.show(this.waiting) : () => {}
    return endAll([clock.every(RELOAD_MS, reload), endWaiting, () => this.#endMine()])
  }

  /** What waits for others he isn't shown, and doesn't pay for every ten seconds. */
  load = async (): Promise<void> => void (await Promise.all([this.mine.load(), this.mayApprove && this.waiting.load()]))

  async refresh(): Promise<void> {
    this.app.platform.haptics.light()
    await this.load()
  }

  show(filter: SubmissionFilter) {
    if (filter === this.filter) return
    this.#endMine()
    this.filter = filter
    this.mine = this.mineOf(filter)
    this.#endMine = this.#lists.show(this.mine)
  }

  /** A decision of which nobody knows yet whether it has arrived. Until then there is no other about this deposit. */
  begun(id: string): Begun | undefined {
    const begun = this.#begun.get(id)
    return begun?.saving.isCurrent && begun.saving.state === 'unknown' ? begun : undefined
  }

  /** Answers the earlier decision while that is so, whatever is asked for. */
  begin(id: string, decision: Decision): Begun {
    const begun = this.begun(id) ?? { decision, saving: new SureSave(this.app) }
    this.#begun.set(id, begun)
    return begun
  }

  private mineOf = (filter: SubmissionFilter) =>
    this.#lists.submissions({
      userId: this.app.session.getUserId(),
      status: filter === 'all' ? undefined : filter,
      limit: MOST,
    })
}
