import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { ChatApi } from './ChatApi.ts'
import type { ChatGroup } from './ChatGroup.ts'
import { listGroups } from './listGroups.ts'

const FRESH_MS = 20_000
const NONE: readonly ChatGroup[] = []

/** The groups of the signed-in user, one list for all screens. */
export class ChatGroupsController {
  /** What the server answered last; 0: nothing. */
  private status = 0
  readonly #app: App
  readonly #list: Load<readonly ChatGroup[]>
  readonly #flights = new SingleFlight<number, void>()

  constructor(app: App) {
    this.#app = app
    this.#list = new Load(app, async () => {
      const { value, status } = await listGroups(app.get(ChatApi))
      runInAction(() => {
        this.status = status
      })
      return value
    })
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** In the server's order. A failed load keeps them. */
  get groups(): readonly ChatGroup[] {
    return this.#list.value ?? NONE
  }

  /** Also before the first load. */
  get loading(): boolean {
    const { value, isLoading, hasFailed } = this.#list
    return isLoading || !(value || hasFailed)
  }

  /** Why the last load has failed. */
  get error(): string | undefined {
    if (!this.#list.hasFailed) return undefined
    return this.status === 0 ? 'Network nahi mila' : `Nahi khul paya (${this.status})`
  }

  /** Ends with the load that runs already, if there is one. Without `force` a list of the last 20 seconds is enough. */
  async refresh({ force = false } = {}): Promise<void> {
    const { readAt, hasFailed, load } = this.#list
    const isFresh = readAt && !hasFailed && this.#app.platform.clock.now().getTime() - readAt.getTime() < FRESH_MS
    if (force || !isFresh) await this.#flights.run(this.#app.session.generation, load)
  }

  /** The list says so at once, not only when the server is asked the next time. */
  noteRead(groupId: string, upToSeq: number) {
    const isRead = ({ id, unread, lastSeq }: ChatGroup) => id === groupId && unread > 0 && lastSeq <= upToSeq
    if (!this.groups.some(isRead)) return
    this.#list.change((groups) =>
      groups.map((group) => (isRead(group) ? { ...group, unread: 0, lastReadSeq: upToSeq } : group)),
    )
  }
}
