import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import type { AppRule } from '#core/config/rules.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'

const KEY = 'appcfg_update_banner_snooze_'
const HOUR_MS = 3_600_000

/** Which recommended versions the user doesn't want to hear of for now. Each has a time of its own. */
export class UpdateSnooze {
  /** What the phone refused to store still holds until the app closes. */
  private readonly until = new Map<string, string>()
  readonly #clock: Clock
  readonly #preferences: Preferences

  constructor(app: App) {
    this.#clock = app.platform.clock
    this.#preferences = app.platform.preferences
    makeAutoObservable(this, {}, { autoBind: true })
  }

  isSnoozed(version: string): boolean {
    const until = this.until.get(version) ?? this.#preferences.getString(KEY + version, '')
    return this.#clock.now().getTime() < Date.parse(until)
  }

  snooze(version: string, { carry }: AppRule) {
    const wanted = carry.snooze_hours
    const hours = Number.isInteger(wanted) && (wanted as number) >= 1 && (wanted as number) <= 720 ? wanted : 24
    const until = new Date(this.#clock.now().getTime() + (hours as number) * HOUR_MS).toISOString()
    this.until.set(version, until)
    this.#preferences.setString(KEY + version, until)
  }
}
