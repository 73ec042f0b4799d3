/*
 * Holds a group's roster that was already read when this is made, so there is something to show
 * before any load. A load asks the server for the same group id again, while take puts in a roster
 * that came from elsewhere.
 */
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { makeState } from '#core/makeState.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { fetchOperationalRoster, type GroupRosterData, readGroupRoster } from '#data/chat/chat/groupRoster.ts'

/** Which assistant managers belong to a group. */
export class GroupAccessState {
  readonly roster: Load<GroupRosterData>
  /**
   * Set by take alone, not by a load, and nothing in this class sets it back.
   */
  changed = false
  readonly #isCurrent: () => boolean

  constructor(app: App, roster: GroupRosterData) {
    const api = app.get(ChatApi)
    const { groupId } = roster
    this.roster = new Load(app, async () => {
      const { value } = await fetchOperationalRoster(api, groupId)
      return readGroupRoster(value, groupId)
    })
    this.roster.take(roster)
    this.#isCurrent = app.session.sameAsNow()
    makeState(this, { roster: false })
  }

  get isCurrent(): boolean {
    return this.#isCurrent()
  }

  take(roster: GroupRosterData) {
    this.roster.take(roster)
    this.changed = true
  }
}
