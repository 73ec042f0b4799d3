import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { hasPassed } from '#core/time/hasPassed.ts'
import { ChatApi } from './ChatApi.ts'
import { type ChatGroup, chatGroupJson, readChatGroup } from './ChatGroup.ts'
import { listGroups } from './listGroups.ts'

const FRESH_MS = 20_000
const KEPT = 'chats'
const GONE = 'chats_gone'
const NONE: readonly ChatGroup[] = []
/** The age of a list that only the phone has kept: older than any answer. */
const FROM_LAST_TIME = new Date(0)

/** The groups of the signed-in user, one list for all screens. Until the server answers it is that of last time. */
export class ChatGroupsController extends InApp {
  /** That the user was taken out of, as far as something of his may lie unsent there. */
  private gone: readonly ChatGroup[]
  private hasUnsent: ((groupId: string) => boolean) | undefined = undefined
  readonly #list: Load<readonly ChatGroup[]>
  readonly #flights = new SingleFlight<number, void>()
  readonly #memory = this.app.get(OwnMemory)

  constructor(app: App) {
    super(app)
    this.#list = new Load(app, async () => (await listGroups(app.get(ChatApi))).value)
    const kept = readKept(this.#memory.read(KEPT))
    if (kept) this.#list.take(kept, FROM_LAST_TIME)
    this.gone = readKept(this.#memory.read(GONE)) ?? NONE
    makeState<this, 'gone' | 'hasUnsent'>(this, { gone: observableRef, hasUnsent: observableRef })
    reaction(
      () => this.#list.value,
      (groups, before) => {
        if (!groups) return this.follow(NONE, groups)
        this.#memory.write(KEPT, groups.map(chatGroupJson))
        this.follow([...this.gone, ...(before ?? NONE)], groups)
      },
    )
  }

  /** Whoever was moved to another shop finds there what hasn't got through: nowhere else could he see or save it. */
  get left(): readonly ChatGroup[] {
    return this.gone.filter(({ id }) => this.hasUnsent?.(id))
  }

  /** For whoever sends. */
  countUnsentBy(hasUnsent: (groupId: string) => boolean) {
    this.hasUnsent = hasUnsent
  }

  private follow(known: readonly ChatGroup[], groups: readonly ChatGroup[] = NONE) {
    const isGone = ({ id }: ChatGroup) => !groups.some((group) => group.id === id) && this.hasUnsent?.(id) !== false
    const gone = known.filter(isGone)
    if (gone.length === 0 && this.gone.length === 0) return
    this.gone = gone
    this.#memory.write(GONE, gone.map(chatGroupJson))
  }

  /** In the server's order. A failed load keeps them. */
  get groups(): readonly ChatGroup[] {
    return this.#list.value ?? NONE
  }

  /** Also before the first load. */
  get loading(): boolean {
    const { readAt = FROM_LAST_TIME, isLoading, hasFailed } = this.#list
    return isLoading || !(readAt > FROM_LAST_TIME || hasFailed)
  }

  get hasFailed(): boolean {
    return this.#list.hasFailed
  }

  /** Ends with the load that runs already, if there is one. Without `force` a list of the last 20 seconds is enough. */
  async refresh({ force = false } = {}): Promise<void> {
    const { readAt, hasFailed, load } = this.#list
    const isFresh = readAt && !hasFailed && !hasPassed(FRESH_MS, readAt, this.app.platform.clock.now())
    if (force || !isFresh) await this.#flights.run(this.app.session.generation, load)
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

function readKept(kept: unknown): readonly ChatGroup[] | undefined {
  try {
    return Array.isArray(kept) ? kept.map((json) => readChatGroup(new JsonFields(json))) : undefined
  } catch {
    return undefined
  }
}
