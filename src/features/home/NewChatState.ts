import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { compareText } from '#core/text/compareText.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import { directory, openDm } from '#data/chat/groupCalls.ts'
import type { ChatPerson } from '#data/chat/people.ts'
import { isPersonFound } from './findPeople.ts'

/** Whom the user may write to, and the chat that is being opened. */
export class NewChatState {
  search = ''
  /** Missing until the server has answered. */
  people: readonly ChatPerson[] | undefined = undefined
  failed = false
  /** Whose chat is being opened. */
  openingId: string | undefined = undefined
  readonly runsTheShop: boolean
  readonly #api: ChatApi
  readonly #latest: LatestLoad

  constructor(app: App) {
    this.#api = app.get(ChatApi)
    this.#latest = new LatestLoad(app.session)
    this.runsTheShop = runsTheShop(app.get(AuthProvider).user?.role)
    makeAutoObservable(this, { people: observableRef, runsTheShop: false }, { autoBind: true })
  }

  get shown(): readonly ChatPerson[] {
    return (this.people ?? []).filter((person) => person.id && isPersonFound(person, this.search, this.runsTheShop))
  }

  type(search: string) {
    this.search = search
  }

  async load(): Promise<void> {
    const stillCurrent = this.#latest.start()
    this.failed = false
    const { value } = await directory(this.#api)
    if (!stillCurrent()) return
    runInAction(() => {
      this.failed = !value
      this.people = value?.toSorted((a, b) => compareText(a.name.toLowerCase(), b.name.toLowerCase()))
    })
  }

  /** The id of the chat with this person; nothing when it didn't open, or another one is being opened. */
  async openChat(person: ChatPerson): Promise<string | 'busy' | undefined> {
    if (this.openingId) return 'busy'
    this.openingId = person.id
    const { value } = await openDm(this.#api, person.id)
    runInAction(() => {
      this.openingId = undefined
    })
    return value || undefined
  }
}
