import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayLabel, formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextArea } from '#l10n/texts.ts'
import { noticeTexts } from './texts/index.ts'

/** Where the words come from. */
export type Speech = Pick<Bhasha, 'of' | 'configText'>

/** The language in which a notice is said, and when that was. A subject takes its own words by `of`. */
export function noticeWords(speech: Speech, at: Date) {
  const of = <T>(area: TextArea<T>): T => speech.of(area)
  const dates = of(dateTexts)
  const notices = of(noticeTexts)
  const dayOf = (value: unknown) => {
    const day = readIsoDay(value)
    return day && formatDayLabel(dates, day, businessToday(at))
  }
  return {
    of,
    configText: speech.configText,
    /** What several subjects say. */
    notices,
    /** Stands for whatever can't be said whole. */
    generic: notices.messageIncomplete,
    /**
     * "5 March"; nothing for what is no day. In January many a page still bears last year's date: without its year, it
     * would pass for one of today.
     */
    dayOf,
    yearDayOf: (value: unknown) => {
      const day = readIsoDay(value)
      return day && formatDayMonthYear(dates, day)
    },
    dayOrUnknown: (value: unknown) => dayOf(value) ?? notices.dateUnclear,
  }
}

export type NoticeWords = ReturnType<typeof noticeWords>

export const nonEmptyText = (value: unknown): string | undefined =>
  (typeof value === 'string' && value.trim()) || undefined

/** Without what is null, so that a default stands in its place. */
export const objectOrEmpty = (value: unknown): JsonObject =>
  Object.fromEntries(Object.entries(isJsonObject(value) ? value : {}).filter(([, one]) => one !== null))

export const listOfObjects = (value: unknown): readonly JsonObject[] =>
  Array.isArray(value) ? value.filter(isJsonObject) : []

export const isWholeFrom = (value: unknown, least: number, most = Number.POSITIVE_INFINITY): value is number =>
  Number.isInteger(value) && (value as number) >= least && (value as number) <= most

/** Lines of a text; those that don't apply are left out. */
export const linesOf = (...lines: readonly (string | false | undefined)[]): string => lines.filter(Boolean).join('\n')

export const dotted = (...parts: readonly (string | false | undefined)[]): string => parts.filter(Boolean).join(' · ')
