import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import {
  acceptRosterChange,
  changeOperationalRoster,
  type GroupRosterData,
  type GroupRosterPerson,
  type RosterOperation,
} from '#data/chat/chat/groupRoster.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { groupTexts } from './texts/index.ts'

/** After these nobody knows whether it was done. */
const isOpen = (status: number) => [0, 200, 429].includes(status) || status >= 500

/** One assistant manager on the way into a group, or out of it. */
export class RosterChangeState extends InApp {
  readonly person: GroupRosterPerson
  readonly operation: RosterOperation
  reason = ''
  readonly change: Action
  /** Goes with its reason through every try, so that the server does it once. */
  private changeId: string | undefined = undefined
  readonly #roster: GroupRosterData
  readonly #api = this.app.get(ChatApi)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, roster: GroupRosterData, person: GroupRosterPerson) {
    super(app)
    this.#roster = roster
    this.person = person
    this.operation = person.canAdd ? 'add' : 'remove'
    this.change = new Action(app)
    makeState(this, { person: false, operation: false, change: false })
  }

  get isReasonLocked(): boolean {
    return this.change.busy || this.changeId !== undefined
  }

  setReason(reason: string) {
    this.reason = reason
  }

  /** The roster after the change; "conflict" when somebody else has changed it. */
  confirm(): Promise<GroupRosterData | 'conflict' | undefined> {
    const t = this.#bhasha.of(groupTexts)
    const reason = this.reason.trim()
    return this.change.run(async () => {
      if (!reason) return new Refusal(t.reasonForChange)
      this.changeId ??= crypto.randomUUID()
      const { groupId, revision } = this.#roster
      const { userId } = this.person
      const change = { userId, operation: this.operation, revision, changeId: this.changeId, reason }
      const { value, status } = await changeOperationalRoster(this.#api, groupId, change)
      const accepted = acceptRosterChange(value, groupId, change)
      if (accepted) return accepted
      if (!isOpen(status)) this.forget()
      if (status === 409) return 'conflict'
      return new Refusal(status === 403 ? this.#bhasha.of(teamTexts).cannotChangeAccess : t.changeNotConfirmed)
    })
  }

  /** Another try is another change. */
  private forget() {
    this.changeId = undefined
  }
}
