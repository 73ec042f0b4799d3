/*
 * Holds the people for a new chat, the search over them and the one call that opens a chat. The
 * list is loaded and sorted once by `people`, and `shown` narrows it on each change of the search
 * without asking the server again. `opening` carries the call, while `wantedId` remembers whose
 * row is to show it.
 */
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { compareText } from '#core/text/compareText.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { directory, openDm } from '#data/chat/chat/groupCalls.ts'
import type { ChatPerson } from '#data/chat/chat/people.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { isPersonFound } from './findPeople.ts'

/** Whom the user may write to, and the chat that is being opened. */
export class NewChatState extends InApp {
  search = ''
  readonly people: Load<readonly ChatPerson[]>
  readonly opening: Action
  /**
   * Read once when the state is made, so a later change of role does not reach it.
   */
  readonly runsTheShop: boolean
  /** Whose chat was asked for last. */
  private wantedId = ''
  readonly #api = this.app.get(ChatApi)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App) {
    super(app)
    // Building the Load fetches nothing; the sheet calls `load()`. `toSorted` makes a sorted copy,
    // and a missing value stays missing.
    this.people = new Load(app, async () => {
      const { value } = await directory(this.#api)
      return value?.toSorted((a, b) => compareText(a.name.toLowerCase(), b.name.toLowerCase()))
    })
    this.opening = new Action(app)
    this.runsTheShop = runsTheShop(app.get(AuthProvider).user?.role)
    makeState(this, { people: false, opening: false, runsTheShop: false })
  }

  /**
   * Empty until the people are there. Somebody without an id is left out, as no chat could be
   * opened with him.
   */
  get shown(): readonly ChatPerson[] {
    const { value = [] } = this.people
    return value.filter((person) => person.id && isPersonFound(person, this.search, this.runsTheShop))
  }

  /**
   * `wantedId` stays set after the call has ended, so it counts only while the action is busy.
   */
  get openingId(): string | undefined {
    return this.opening.busy ? this.wantedId : undefined
  }

  type(search: string) {
    this.search = search
  }

  /** The id of the chat with this person. */
  async openChat({ id }: ChatPerson): Promise<string | undefined> {
    // A second tap during a call must not move the mark to another person.
    if (!this.opening.busy) this.wantedId = id
    return this.opening.run(async () => {
      const { value } = await openDm(this.#api, id)
      // An empty id counts as a failure too, and becomes a refusal with a text in the user's
      // language.
      return value || new Refusal(this.#bhasha.of(chatTexts).chatDidNotOpen)
    })
  }
}
