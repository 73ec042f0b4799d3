/*
 * Keeps one `Load` for each question the audits pages ask, so views with the same question share a
 * list. `sessions`, `pending` and `schedules` find or make a list; `show` loads it and counts it
 * as on show until the view ends that. `refresh` loads again what is on show, which is also how a
 * switched schedule reaches the views. A change of session empties the store, so later questions
 * start with new lists.
 */
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { AuditSchedule } from './AuditSchedule.ts'
import type { AuditSession } from './AuditSession.ts'
import { type AuditQuery, PhysicalAuditService } from './PhysicalAuditService.ts'

/** The lists of the audits pages. Whoever shows one says so by `show`, and has it anew whenever an audit has changed. */
export class AuditLists {
  readonly #app: App
  readonly #lists = new Map<string, Load<unknown>>()
  /**
   * A list stands here once for every view that shows it, so one view can leave without ending it
   * for another.
   */
  #shown: readonly Load<unknown>[] = []

  constructor(app: App) {
    this.#app = app
    app.session.onChange(() => this.#lists.clear())
  }

  /**
   * Serialised as a list, a missing value keeps its place: shop "s1" alone gives
   * `["sessions","s1",null,null]`.
   */
  sessions = (query: AuditQuery): Load<AuditSession[]> =>
    this.#list(JSON.stringify(['sessions', query.shopId, query.type, query.status]), (audits) =>
      audits.fetchSessions(query),
    )

  pending = (shopId?: string): Load<AuditSchedule[]> =>
    this.#list(`pending ${shopId}`, (audits) => audits.fetchPendingAudits(shopId))

  schedules = (shopId?: string): Load<AuditSchedule[]> =>
    this.#list(`schedules ${shopId}`, (audits) => audits.fetchSchedules(shopId))

  /** For as long as a view shows it. Answers what ends that. */
  show(list: Load<unknown>): () => void {
    this.#shown = [...this.#shown, list]
    void list.load()
    return () => {
      // Takes out one entry, so the function is to be called once for each `show`.
      this.#shown = this.#shown.toSpliced(this.#shown.indexOf(list), 1)
    }
  }

  refresh = async (): Promise<void> => {
    // The set makes a list on show in two views load once.
    await Promise.all([...new Set(this.#shown)].map((list) => list.load()))
  }

  /** Whatever becomes of it, the lists show it. */
  async switchSchedule({ id, shopId }: AuditSchedule, isActive: boolean): Promise<void> {
    const audits = this.#app.get(PhysicalAuditService)
    await new SureSave(this.#app, undefined).save(
      () => audits.saveSchedule(id, { is_active: isActive }),
      async () => {
        // Used to find out whether the change took hold. Without data the answer stays undefined,
        // that is, unknown; a schedule missing from the list counts as not done.
        const { data } = await audits.fetchSchedules(shopId)
        return data && { isDone: data.some((one) => one.id === id && one.isActive === isActive) }
      },
    )
    await this.refresh()
  }

  #list<T>(key: string, ask: (audits: PhysicalAuditService) => ReturnType<ConstructorParameters<typeof Load<T>>[1]>) {
    const make = () => new Load<T>(this.#app, (kept) => ask(kept.get(PhysicalAuditService)))
    // The map forgets the type of each list, so the cast holds only while a key always stands for
    // the same kind of list. The word at its start sees to that.
    return getOrMake(this.#lists, key, make) as Load<T>
  }
}
