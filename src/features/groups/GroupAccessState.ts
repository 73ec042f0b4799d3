/*
 * Holds a group's roster and replaces it whole, either with a fresh one from the server or with
 * one handed in after a change. Both ways go through the same `LatestLoad`, so a slow answer can't
 * overwrite something newer. `isCurrent` compares the session's generation with the one at
 * construction.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import { fetchOperationalRoster, type GroupRosterData, readGroupRoster } from '#data/chat/groupRoster.ts'

/** Which assistant managers belong to a group. */
export class GroupAccessState {
  roster: GroupRosterData
  changed = false
  loading = false
  failed = false
  readonly #api: ChatApi
  readonly #latest: LatestLoad
  readonly #session: AuthService
  readonly #generation: number

  constructor(app: App, roster: GroupRosterData) {
    this.roster = roster
    this.#api = app.get(ChatApi)
    this.#latest = new LatestLoad(app.session)
    this.#session = app.session
    this.#generation = app.session.generation
    makeAutoObservable(this, { roster: observableRef }, { autoBind: true })
  }

  get isCurrent(): boolean {
    return this.#generation === this.#session.generation
  }

  async load(): Promise<void> {
    // Must be taken before the wait; the check after it compares against this start.
    const stillCurrent = this.#latest.start()
    const { groupId } = this.roster
    this.loading = true
    const { value } = await fetchOperationalRoster(this.#api, groupId)
    if (!stillCurrent()) return
    const roster = readGroupRoster(value, groupId)
    runInAction(() => {
      this.loading = false
      this.failed = !roster
      // An unreadable answer sets `failed` but keeps the last roster on view.
      this.roster = roster ?? this.roster
    })
  }

  take(roster: GroupRosterData) {
    // Drops a load still under way, whose answer could predate this roster.
    this.#latest.drop()
    this.roster = roster
    this.changed = true
    this.loading = false
    this.failed = false
  }
}
