import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { App } from '../App.ts'
import type { AuthService } from '../session/AuthService.ts'

const PREFIX = 'own/'

/**
 * What screens showed last, so that the next start shows it at once, before any server answers. It belongs to who is
 * signed in: nobody else finds it, and it goes with the sign-out.
 */
export class OwnMemory {
  private readonly preferences: Preferences
  private readonly session: AuthService

  constructor(app: App) {
    this.preferences = app.platform.preferences
    this.session = app.session
    this.session.onChange(() => this.keepOnlyOwn())
  }

  /** undefined: nothing of this person is here, or nothing that can be read. */
  read(name: string): unknown {
    const { owner, value } = this.stored(PREFIX + name)
    return owner !== undefined && owner === this.session.owner ? value : undefined
  }

  write(name: string, value: unknown): void {
    const { owner } = this.session
    if (owner !== undefined) this.preferences.setString(PREFIX + name, JSON.stringify({ owner, value }))
  }

  /** For a start, too: the last session may have ended before anybody asked for this. */
  keepOnlyOwn(): void {
    for (const key of this.preferences.keys()) {
      if (key.startsWith(PREFIX) && this.stored(key).owner !== this.session.owner) this.preferences.remove(key)
    }
  }

  private stored(key: string): { owner?: string; value?: unknown } {
    try {
      return JSON.parse(this.preferences.getString(key, '{}')) ?? {}
    } catch {
      return {}
    }
  }
}
