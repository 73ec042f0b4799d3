import { makeAutoObservable, runInAction } from 'mobx'
import { App } from '#core/App.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import { ChatGroupController } from '#data/chat/ChatGroupController.ts'
import { listGroups } from '#data/chat/groupCalls.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'

/** The real phone with the session of the app: sign in there first. `?group=ID` opens a group. */
export class ChatTrial {
  groups: readonly ChatGroup[] = []
  error = ''
  readonly chat: ChatGroupController | undefined
  private readonly app = new App(browserPlatform())

  constructor() {
    const id = new URLSearchParams(location.search).get('group')
    this.chat = id ? new ChatGroupController(this.app, { id, lastReadSeq: 0 }) : undefined
    makeAutoObservable<this, 'app'>(this, { app: false, chat: false }, { autoBind: true })
  }

  async start(): Promise<void> {
    if (this.chat) return this.chat.start()
    const { value, message } = await listGroups(this.app.get(ChatApi))
    runInAction(() => {
      this.groups = value ?? []
      this.error = message ?? ''
    })
  }

  /** The text stays in its field when the phone has no room for it. */
  async send(text: string, files: readonly File[]): Promise<boolean> {
    try {
      await this.chat?.sendText(text, { files })
      return true
    } catch (error) {
      runInAction(() => {
        this.error = String(error)
      })
      return false
    }
  }
}
