/*
 * Writes dates, moments and ages in the reader's language on top of `formatDate` and `formatAge`.
 * Views and classes reach the same `datesIn`, which binds the texts of one language, so a `Dates`
 * kept across a change of language goes on speaking the old one. Ages get their words from
 * `ageWords`, which hands the localized `date` on for older days.
 */
import { useContext } from 'react'
import type { App } from '#core/App.ts'
import { languageTags } from '#core/config/languages.ts'
import { type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import { dateFormat } from '#core/time/dateFormat.ts'
import { formatDate } from '#core/time/dateText.ts'
import { type AgeLook, type AgeWords, formatAge } from '#core/time/elapsed.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { LanguageTexts } from '#l10n/LanguageTexts.ts'
import { given, TextsContext } from '#l10n/useApp.ts'

/**
 * The words are left out because `datesIn` supplies them itself.
 */
type Look = Omit<AgeLook, 'words'>

/** What `formatDate` and `formatAge` write, in the reader's language. */
export interface Dates {
  /** By the patterns of `formatDate`. */
  readonly date: typeof formatDate
  /** "05 Sep 2025, 12:05 AM", by India's clock. */
  readonly moment: (time: Date) => string
  readonly age: (since: Date, style: 'short' | 'long', look?: Look) => string
}

/** In a view: `const { date, age } = useDates()`. */
export const useDates = (): Dates => datesIn(given(useContext(TextsContext)))

/** In a class. */
export const datesOf = (app: App): Dates => datesIn(app.get(Bhasha).texts)

function datesIn(texts: LanguageTexts): Dates {
  const tag = languageTags[texts.language]
  // Hinglish readers know the English names.
  const isEnglish = tag === 'en' || tag === 'hi-Latn'
  // "EEEE, MMMM d, yyyy 'at' HH:mm" becomes "EEEE, d MMMM yyyy, HH:mm" outside English. Patterns
  // with the day first keep their order.
  const date: typeof formatDate = (when, asked, zone) => {
    // Only English puts the month first, and a word before the time.
    const pattern = tag === 'en' ? asked : asked.replace(/(M{3,4}) (dd?),?/, '$2 $1').replace(" 'at' ", ', ')
    if (isEnglish) return formatDate(when, pattern, zone)
    // The day is read in the asked zone first, so that the names below belong to the same day as
    // the digits.
    const day = startOfDay(formatDate(when, 'yyyy-MM-dd', zone) as IsoDay)
    // Quoted text is matched first and returned untouched, or an M run inside it would be taken
    // for a month. "MM" stays a number, since only three or four letters ask for a name.
    const named = pattern.replace(/'(?:[^']|'')*'|M{3,4}|E{3,4}/g, (piece) => {
      if (piece.startsWith("'")) return piece
      const length = piece.length === 3 ? 'short' : 'long'
      // In quotes, formatDate copies the name as it is instead of reading its letters as a
      // pattern.
      return `'${dateFormat(tag, piece.startsWith('M') ? { month: length } : { weekday: length }).format(day)}'`
    })
    return formatDate(when, named, zone)
  }
  return {
    date,
    moment: (time) => date(time, 'dd MMM yyyy, hh:mm a', 'india'),
    // `words` comes after the spread, so no look can replace it. English passes undefined and
    // keeps the wording of formatAge.
    age: (since, style, look) =>
      formatAge(since, style, { ...look, words: texts.language === 'en' ? undefined : ageWords(texts, date) }),
  }
}

function ageWords(texts: LanguageTexts, date: typeof formatDate): AgeWords {
  const t = texts.of(olderTexts)
  return {
    justNow: t.justNow,
    yesterday: texts.of(dateTexts).yesterday,
    // The unit's name picks the text, so each unit needs one named after it with "Ago". The style
    // isn't asked for here: short and long ages read alike outside English.
    ago: (count, unit) => t[`${unit}Ago`](count),
    date,
  }
}
