import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'

const PREFIX = 'own/'

/**
 * What screens showed last, so that the next start shows it at once, before any server answers. It belongs to who is
 * signed in: nobody else finds it, and it goes with the sign-out.
 */
export class OwnMemory extends InApp {
  private readonly preferences = this.app.platform.preferences
  private readonly session = this.app.session

  constructor(app: App) {
    super(app)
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
