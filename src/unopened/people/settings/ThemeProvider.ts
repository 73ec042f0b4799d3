import { compareStructural, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import { UserPreferences } from '#core/preferences/UserPreferences.ts'

/** The look that the server's configuration asks for; colours are hex texts. */
export interface ThemeConfig {
  readonly primaryColor: string
  readonly accentColor: string
  readonly backgroundColor: string
  readonly surfaceColor: string
  readonly darkMode: boolean
  readonly customised: boolean
}

/** Counts wherever the configuration says nothing. */
export const DEFAULT_THEME: ThemeConfig = {
  primaryColor: '#0D47A1',
  accentColor: '#FF6B35',
  backgroundColor: '#F5F6FA',
  surfaceColor: '#FFFFFF',
  darkMode: false,
  customised: false,
}

/** Keeps the chosen theme's key; the app itself is always light. */
export class ThemeProvider {
  themeKey: string
  serverTheme: ThemeConfig | undefined = undefined
  readonly #preferences: UserPreferences

  constructor(app: App) {
    this.#preferences = app.get(UserPreferences)
    this.themeKey = this.#preferences.themeKey
    makeState(this, { serverTheme: observableRef })
  }

  setTheme(key: string) {
    this.themeKey = key
    this.#preferences.saveThemeKey(key)
  }

  /** A theme that nobody customised counts as none. An equal one changes nothing, so that no screen is drawn again. */
  applyServerTheme(config: ThemeConfig) {
    const next = config.customised ? config : undefined
    if (!compareStructural(this.serverTheme, next)) this.serverTheme = next
  }
}
