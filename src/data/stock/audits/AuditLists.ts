/*
 * Keeps one loader for each list and filter, so that a view that comes back gets the same object
 * again. A view takes a loader from `sessions`, `pending` or `schedules` and hands it to `show`,
 * which loads it at once and gives back the function that ends the showing. `refresh` loads again
 * just what is being shown, and a switched schedule ends with such a refresh.
 */
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import type { PagedLoad } from '#core/async/PagedLoad.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { AuditSchedule } from './AuditSchedule.ts'
import type { AuditSession } from './AuditSession.ts'
import { auditPages } from './auditPages.ts'
import { type AuditQuery, PhysicalAuditService } from './PhysicalAuditService.ts'

const SESSIONS = 20

export type Listed = Pick<Load<unknown>, 'load'>

/** The lists of the audits pages. Whoever shows one says so by `show`, and has it anew whenever an audit has changed. */
export class AuditLists extends InApp {
  /**
   * Emptied when the session changes, so that loaders made before are not handed out after it.
   */
  readonly #lists = new Map<string, Listed>()
  /**
   * One entry for each showing: a list that two views show stands here twice.
   */
  #shown: readonly Listed[] = []

  constructor(app: App) {
    super(app)
    app.session.onChange(() => this.#lists.clear())
  }

  /**
   * `limit` and `offset` are left out of the key, because the pager's `place` is spread last and
   * replaces them.
   */
  sessions = (query: AuditQuery): PagedLoad<AuditSession> =>
    this.#list(JSON.stringify(['sessions', query.shopId, query.type, query.status]), () =>
      auditPages(
        this.app,
        SESSIONS,
        (kept, place) => kept.get(PhysicalAuditService).fetchSessions({ ...query, ...place }),
        ({ id }) => id,
      ),
    )

  pending = (shopId?: string): Load<AuditSchedule[]> =>
    this.#list(
      `pending ${shopId}`,
      () => new Load(this.app, (kept) => kept.get(PhysicalAuditService).fetchPendingAudits(shopId)),
    )

  schedules = (shopId?: string): Load<AuditSchedule[]> =>
    this.#list(
      `schedules ${shopId}`,
      () => new Load(this.app, (kept) => kept.get(PhysicalAuditService).fetchSchedules(shopId)),
    )

  /** For as long as a view shows it. Answers what ends that. */
  show(list: Listed): () => void {
    this.#shown = [...this.#shown, list]
    void list.load()
    return () => {
      // Takes out a single entry, so a second view of the same list keeps it refreshed.
      this.#shown = this.#shown.toSpliced(this.#shown.indexOf(list), 1)
    }
  }

  refresh = async (): Promise<void> => {
    // Shown as [a, a, b], `a` is still loaded once.
    await Promise.all([...new Set(this.#shown)].map((list) => list.load()))
  }

  /** Whatever becomes of it, the lists show it. */
  async switchSchedule({ id, shopId }: AuditSchedule, isActive: boolean): Promise<void> {
    const audits = this.app.get(PhysicalAuditService)
    // The second function finds out what became of a save: it looks for this schedule in the
    // wanted state, and gives no verdict if the schedules can't be fetched.
    await new SureSave(this.app).save(
      (requestId) => audits.switchSchedule(id, isActive, requestId),
      async () => {
        const { data } = await audits.fetchSchedules(shopId)
        return data && { isDone: data.some((one) => one.id === id && one.isActive === isActive) }
      },
    )
    await this.refresh()
  }

  /**
   * The cast holds because each kind of list has its own beginning of the key.
   */
  #list = <List extends Listed>(key: string, make: () => List): List => getOrMake(this.#lists, key, make) as List
}
