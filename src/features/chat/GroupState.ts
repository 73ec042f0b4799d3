import { makeAutoObservable, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { ChatFirstStore } from '#data/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import { ChatGroupController } from '#data/chat/ChatGroupController.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { OpenedGroup } from './screens.ts'
import { Composer } from './writing/Composer.ts'
import { ReplyTarget } from './writing/ReplyTarget.ts'

/** One group, shown to one person. Another group or another person gets another object, so nothing is ever reset. */
export class GroupState {
  readonly opened: OpenedGroup
  readonly chat: ChatGroupController
  readonly reply = new ReplyTarget()
  readonly composer: Composer
  /** false once somebody else has signed in: then nothing of the group may be seen, whatever still arrives. */
  isCurrent = true
  private readonly store: ChatFirstStore
  private readonly session: AuthService

  constructor(app: App, opened: OpenedGroup) {
    this.opened = opened
    this.chat = new ChatGroupController(app, opened.group)
    this.composer = new Composer(app, opened.group.id, this.reply)
    this.store = app.get(ChatFirstStore)
    this.session = app.session
    makeAutoObservable<this, 'store' | 'session'>(
      this,
      { opened: false, chat: false, reply: false, composer: false, store: false, session: false, start: false },
      { autoBind: true },
    )
  }

  get group(): ChatGroup {
    return this.opened.group
  }

  get title(): string {
    return this.store.titleOf(this.group) || this.group.name
  }

  get messages(): readonly ChatMessage[] {
    return this.isCurrent ? this.chat.visibleMessages : []
  }

  /** Keeps the group up to date until the answer is called. */
  start(): () => void {
    const endings = [
      () => this.chat.dispose(),
      this.session.onChange(this.leave),
      reaction(
        () => this.chat.visibleMessages.findLast(({ seq }) => seq > 0),
        (newest) => newest && this.store.noteNewest(this.group.id, newest),
      ),
    ]
    void this.composer.restore()
    void this.chat.start()
    return () => {
      for (const end of endings) end()
    }
  }

  private leave() {
    this.isCurrent = false
    this.composer.leave()
    this.reply.clear()
  }
}
