import type { App } from '#core/App.ts'
import type { AppRule } from '#core/config/rules.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'

const KEY = 'appcfg_update_banner_snooze_'
const HOUR_MS = 3_600_000

/** Which recommended versions the user doesn't want to hear of for now. Each has a time of its own. */
export class UpdateSnooze extends InApp {
  /** What the phone refused to store still holds until the app closes. */
  private readonly until = new Map<string, string>()
  readonly #clock = this.app.platform.clock
  readonly #preferences = this.app.platform.preferences

  constructor(app: App) {
    super(app)
    makeState(this)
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
