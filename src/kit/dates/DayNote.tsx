import { observer } from 'mobx-react-lite'
import type { FormDay } from '#core/pending/FormDay.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { V2FormHint } from '../layout/FormText.tsx'

/** For a form without a field for its day: names it as soon as it isn't today any more. */
export const DayNote = observer(function DayNote({ of: { day } }: { of: FormDay }) {
  const { pastMidnight } = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  const { today, evening } = useApp().get(ServerClock)
  if (day === today) return null
  const name = formatDayMonth(dates, day)
  return <V2FormHint text={day === evening ? pastMidnight(name) : name} />
})
