import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { ChatApi } from './ChatApi.ts'
import type { ChatGroup } from './ChatGroup.ts'
import { listGroups } from './listGroups.ts'

const FRESH_MS = 20_000

/** The groups of the signed-in user, one list for all screens. */
export class ChatGroupsController {
  /** In the server's order. A failed load keeps them. */
  groups: readonly ChatGroup[] = []
  /** Also before the first load. */
  loading = true
  /** Why the last load has failed. */
  error: string | undefined = undefined
  #loadedAt: number | undefined
  readonly #api: ChatApi
  readonly #clock: Clock
  readonly #session: AuthService
  readonly #latest: LatestLoad
  readonly #flights = new SingleFlight<number, void>()

  constructor(app: App) {
    this.#api = app.get(ChatApi)
    this.#clock = app.platform.clock
    this.#session = app.session
    this.#latest = new LatestLoad(app.session)
    makeAutoObservable(this, { groups: observableRef, refresh: false }, { autoBind: true })
    app.session.onChange(this.forgetUser)
  }

  /** Ends with the load that runs already, if there is one. Without `force` a list of the last 20 seconds is enough. */
  async refresh({ force = false } = {}): Promise<void> {
    const age = this.#loadedAt === undefined ? Number.POSITIVE_INFINITY : this.#clock.now().getTime() - this.#loadedAt
    if (!force && age < FRESH_MS) return
    await this.#flights.run(this.#session.generation, () => this.#load())
  }

  /** The list says so at once, not only when the server is asked the next time. */
  noteRead(groupId: string, upToSeq: number) {
    const isRead = ({ id, unread, lastSeq }: ChatGroup) => id === groupId && unread > 0 && lastSeq <= upToSeq
    if (!this.groups.some(isRead)) return
    this.groups = this.groups.map((group) => (isRead(group) ? { ...group, unread: 0, lastReadSeq: upToSeq } : group))
  }

  async #load() {
    const stillCurrent = this.#latest.start()
    runInAction(() => {
      this.loading = true
    })
    const { value, status } = await listGroups(this.#api)
    if (!stillCurrent()) return
    runInAction(() => {
      this.loading = false
      this.#loadedAt = value && this.#clock.now().getTime()
      if (value) this.groups = value
      this.error = value ? undefined : status === 0 ? 'Network nahi mila' : `Nahi khul paya (${status})`
    })
  }

  private forgetUser() {
    this.groups = []
    this.loading = true
    this.error = undefined
    this.#loadedAt = undefined
  }
}
