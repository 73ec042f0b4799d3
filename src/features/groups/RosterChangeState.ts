import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import {
  acceptRosterChange,
  changeOperationalRoster,
  type GroupRosterData,
  type GroupRosterPerson,
  type RosterOperation,
} from '#data/chat/groupRoster.ts'
import { chatTexts } from '#data/chat/texts/index.ts'
import { teamTexts } from '#data/team/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** After these nobody knows whether it was done. */
const isOpen = (status: number) => [0, 200, 429].includes(status) || status >= 500

/** One assistant manager on the way into a group, or out of it. */
export class RosterChangeState {
  readonly person: GroupRosterPerson
  readonly operation: RosterOperation
  reason = ''
  busy = false
  error = ''
  /** Goes with its reason through every try, so that the server does it once. */
  private changeId: string | undefined = undefined
  readonly #roster: GroupRosterData
  readonly #api: ChatApi
  readonly #bhasha: Bhasha

  constructor(app: App, roster: GroupRosterData, person: GroupRosterPerson) {
    this.#roster = roster
    this.person = person
    this.operation = person.canAdd ? 'add' : 'remove'
    this.#api = app.get(ChatApi)
    this.#bhasha = app.get(Bhasha)
    makeAutoObservable(this, { person: false, operation: false }, { autoBind: true })
  }

  get isReasonLocked(): boolean {
    return this.busy || this.changeId !== undefined
  }

  setReason(reason: string) {
    this.reason = reason
  }

  /** The roster after the change; "conflict" when somebody else has changed it. */
  async confirm(): Promise<GroupRosterData | 'conflict' | undefined> {
    if (this.busy) return undefined
    const t = this.#bhasha.of(chatTexts)
    const reason = this.reason.trim()
    this.error = reason ? '' : t.reasonForChange
    if (!reason) return undefined
    this.changeId ??= crypto.randomUUID()
    this.busy = true
    const { groupId, revision } = this.#roster
    const { userId } = this.person
    const change = { userId, operation: this.operation, revision, changeId: this.changeId, reason }
    const { value, status } = await changeOperationalRoster(this.#api, groupId, change)
    const accepted = acceptRosterChange(value, groupId, change)
    runInAction(() => {
      this.busy = false
      if (accepted) return
      if (!isOpen(status)) this.changeId = undefined
      this.error = status === 403 ? this.#bhasha.of(teamTexts).cannotChangeAccess : t.changeNotConfirmed
    })
    return accepted ?? (status === 409 ? 'conflict' : undefined)
  }
}
