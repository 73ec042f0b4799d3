/*
 * Loads and holds the server's description of one group, its members included. Callers run `load`
 * and observe `info`; `peer` is derived from it and so appears by itself once the answer is in.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import type { ChatGroupInfo, ChatGroupMember } from '#data/chat/ChatGroupInfo.ts'
import { groupInfo } from '#data/chat/groupCalls.ts'

/** Who belongs to a group, as far as the server has told. */
export class GroupPeople {
  /**
   * Stays undefined until the first good answer, and is then replaced as a whole: changing
   * something inside it would redraw nothing.
   */
  info: ChatGroupInfo | undefined = undefined
  readonly #group: ChatGroup
  readonly #api: ChatApi
  readonly #session: AuthService
  readonly #flights = new SingleFlight<string, void>()

  constructor(app: App, group: ChatGroup) {
    this.#group = group
    this.#api = app.get(ChatApi)
    this.#session = app.session
    makeAutoObservable(this, { info: observableRef }, { autoBind: true })
  }

  /** The other one in a direct chat. */
  get peer(): ChatGroupMember | undefined {
    // In other kinds of group nobody is "the other one". Members without an id are passed over,
    // and one's own entry is recognised by its flag or by the session's user id.
    const others = this.#group.kind === 'dm' ? this.info?.members : undefined
    return others?.find(({ userId, isMe }) => userId && !isMe && userId !== this.#session.getUserId())
  }

  load(): Promise<void> {
    return this.#flights.run(this.#group.id, async () => {
      // If the session's generation has changed by the time the answer comes, it is dropped. An
      // empty answer leaves the earlier `info` standing.
      const { generation } = this.#session
      const { value } = await groupInfo(this.#api, this.#group.id)
      if (!value || generation !== this.#session.generation) return
      runInAction(() => {
        this.info = value
      })
    })
  }
}
