import type { App } from '#core/App.ts'

/** What each screen was filtered by, until the app closes or somebody else signs in. */
export class ScreenFilterMemory {
  private readonly store = new Map<string, Map<string, unknown>>()

  constructor(app: App) {
    app.session.onChange(() => this.store.clear())
  }

  forScreen(screen: string): Map<string, unknown> {
    const filters = this.store.get(screen) ?? new Map<string, unknown>()
    this.store.set(screen, filters)
    return filters
  }

  remember<T>(screen: string, name: string, value: T): T {
    this.forScreen(screen).set(name, value)
    return value
  }
}
