import type { App } from '#core/App.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { textBySecondName } from './secondNames.ts'

/** A text by the short name that the server knows it by ("nav.home"): its own one, else that of the app. */
export function wordOf(app: App, name: string): string {
  const { configText, texts } = app.get(Bhasha)
  const said = configText(name)
  return said === name ? textBySecondName(texts, name) : said
}
