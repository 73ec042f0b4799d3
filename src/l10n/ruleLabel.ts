import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { languageTags, pickText } from '#core/config/languages.ts'
import { builtInRule } from '#core/config/rules.ts'
import { Bhasha } from './Bhasha.ts'

/** What stands on the button of a rule; its key when nobody has words for it. */
export function ruleLabel(app: App, key: string): string {
  const { language, configText } = app.get(Bhasha)
  const { label = builtInRule(key)?.label } = app.get(AppConfig).reviewAction(key)
  return (typeof label === 'string' ? configText(label) : pickText(label, languageTags[language])) ?? key
}
