import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { App } from '../App.ts'
import type { AuthService } from '../session/AuthService.ts'

/** The job that somebody has begun and not yet taken over. Another person on this phone doesn't see it. */
export class RememberedJob {
  private readonly preferences: Preferences
  private readonly session: AuthService
  private readonly key: string

  constructor(app: App, key: string) {
    this.preferences = app.platform.preferences
    this.session = app.session
    this.key = key
  }

  read(): string | undefined {
    const { owner } = this.session
    return owner === undefined ? undefined : this.preferences.getString(this.keyOf(owner)) || undefined
  }

  /** Before the first poll: a closed app finds it again. */
  keep(id: string): void {
    const { owner } = this.session
    if (owner !== undefined) this.preferences.setString(this.keyOf(owner), id)
  }

  /** Only when its result has been taken over, or the user throws it away. */
  forget(): void {
    const { owner } = this.session
    if (owner !== undefined) this.preferences.remove(this.keyOf(owner))
  }

  private keyOf = (owner: string) => `${this.key}|${owner}`
}
