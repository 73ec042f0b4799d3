import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { makeState } from '#core/makeState.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupInfo, ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { membersOf } from '#data/people/account/followRole.ts'

/** Who belongs to a group, as far as the server has told. */
export class GroupPeople {
  readonly #group: ChatGroup
  readonly #session: App['session']
  readonly #info: Load<ChatGroupInfo>

  constructor(app: App, group: ChatGroup) {
    this.#group = group
    this.#session = app.session
    this.#info = new Load(app, async () => (await membersOf(app, group.id)).value)
    makeState(this)
  }

  get info(): ChatGroupInfo | undefined {
    return this.#info.value
  }

  /** The other one in a direct chat. */
  get peer(): ChatGroupMember | undefined {
    const others = this.#group.kind === 'dm' ? this.info?.members : undefined
    return others?.find(({ userId, isMe }) => userId && !isMe && userId !== this.#session.getUserId())
  }

  load(): Promise<void> {
    return this.#info.load()
  }

  /** Unless the server has told them, or is being asked. */
  loadMissing() {
    if (!this.info && !this.#info.isLoading) void this.load()
  }
}
