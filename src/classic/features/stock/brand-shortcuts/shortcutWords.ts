/*
 * Puts a shortcut's source and the time since its last use into words. The current time is passed
 * in, so the same moment gives the same label in ShortcutRow and in tests.
 */
import type { App } from '#core/App.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { shortcutTexts } from './texts/index.ts'

/**
 * Each of these is also a key of shortcutTexts, so a new one needs a text of that name.
 */
const SOURCES = ['user_manual', 'user_correction', 'stock_setup', 'auto_match', 'auto_variant', 'auto_learned'] as const

/** Who has taught it to the app. */
export function sourceLabel(t: TextsOf<typeof shortcutTexts>, source: string): string {
  const said = source.toLowerCase()
  // 'AI_auto' is lowered to 'ai_auto' and then read as 'auto_learned'.
  const known = SOURCES.find((one) => one === (said === 'ai_auto' ? 'auto_learned' : said))
  return known ? t[known] : source.replaceAll('_', ' ')
}

/** "5m ago", and from a day on "last used 3d ago". */
export function lastUsedLabel(app: App, lastUsedAt: Date | undefined, now: Date): string {
  const t = app.get(Bhasha).of(shortcutTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const dates = datesOf(app)
  if (!lastUsedAt) return t.neverUsed
  const age = dates.age(lastUsedAt, 'short', { now, justNow: older.justNowWithinSentence, older: 'months' })
  // 23 hours give "23h ago"; an age of exactly DAY_MS already gets the longer form.
  return now.getTime() - lastUsedAt.getTime() < DAY_MS ? age : t.lastUsed(age)
}
