import type { CSSProperties } from 'react'
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import { type SaleChatStyle, saleChatPalettes } from './cards/saleChatPalettes.ts'

const KEY = 'sale.chat.appearance.v1'

/** The look that the user has chosen for his chats, on this phone. */
export class SaleChatTheme {
  style: SaleChatStyle
  readonly #preferences: Preferences

  constructor(app: App) {
    this.#preferences = app.platform.preferences
    const kept = this.#preferences.getString(KEY, '')
    this.style = Object.hasOwn(saleChatPalettes, kept) ? (kept as SaleChatStyle) : 'familiar'
    makeState(this)
  }

  /** For an element whose pieces take on the chosen colours. */
  get colours(): CSSProperties {
    const { page, surface, ink, muted, accent, accentStrong } = saleChatPalettes[this.style]
    const colours = {
      '--page': page,
      '--surface': surface,
      '--ink': ink,
      '--ink-soft': muted,
      '--accent': accent,
      '--accent-dark': accentStrong,
      // The usual red can't be read on a dark ground.
      ...(this.style === 'dark' && { '--error': 'var(--red-on-dark)' }),
    }
    return colours as CSSProperties
  }

  select(style: SaleChatStyle) {
    this.style = style
    this.#preferences.setString(KEY, style)
  }
}
