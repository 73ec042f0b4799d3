import { useContext } from 'react'
import { languageTags } from '#core/config/languages.ts'
import { type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import { dateFormat } from '#core/time/dateFormat.ts'
import { given, TextsContext } from '#l10n/useApp.ts'

type Part = Pick<Intl.DateTimeFormatOptions, 'weekday' | 'month'>

/** Names of weekdays and months in the reader's language: `name(day, { weekday: 'short' })`. */
export function useDayNames() {
  const tag = languageTags[given(useContext(TextsContext)).language]
  // Hinglish readers know the English names; en-GB would write "Sept".
  const locale = tag === 'en' || tag === 'hi-Latn' ? 'en-US' : tag
  return (day: IsoDay, part: Part) => dateFormat(locale, part).format(startOfDay(day))
}
