import { dayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** The name of a day, which becomes "Yesterday" at midnight also on an open screen. */
export function ChatDayLabel({ time }: { time: Date }) {
  const t = useTexts(dateTexts)
  return <>{dayLabel(t, time, useNow())}</>
}
