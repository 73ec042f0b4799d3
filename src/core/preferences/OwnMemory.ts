import type { App } from '../App.ts'
import type { AuthService } from '../session/AuthService.ts'

/**
 * What a screen showed last, so that the next start shows it at once, before any server answers. It belongs to who is
 * signed in: nobody else finds it, and it goes with the sign-out.
 */
export class OwnMemory {
  private readonly preferences: App['platform']['preferences']
  private readonly session: AuthService
  private readonly key: string

  constructor(app: Pick<App, 'platform' | 'session'>, key: string) {
    this.preferences = app.platform.preferences
    this.session = app.session
    this.key = key
    this.session.onChange(() => this.forgetOthers())
  }

  /** undefined: nothing of this person is here, or nothing that can be read. */
  read(): unknown {
    const { owner, value } = this.stored()
    return owner !== undefined && owner === this.session.owner ? value : undefined
  }

  write(value: unknown): void {
    const { owner } = this.session
    if (owner !== undefined) this.preferences.setString(this.key, JSON.stringify({ owner, value }))
  }

  private forgetOthers() {
    if (this.preferences.containsKey(this.key) && this.stored().owner !== this.session.owner) {
      this.preferences.remove(this.key)
    }
  }

  private stored(): { owner?: string; value?: unknown } {
    try {
      return JSON.parse(this.preferences.getString(this.key, '{}')) ?? {}
    } catch {
      return {}
    }
  }
}
