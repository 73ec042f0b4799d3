/*
 * Connects a DayOfEntry with the older date selector. Its getters are read while drawing inside an
 * observer, so a new choice redraws the selector; taps go back to the same object.
 */
import { observer } from 'mobx-react-lite'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { pickDate } from '#kit/dates/pickDate.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import { DateRangeSelector } from './DateRangeSelector.tsx'
import type { DayOfEntry } from './DayOfEntry.ts'
import type { DatePreset } from './HeroDateHeader.tsx'

/**
 * The earliest day the picker offers for "Custom".
 */
const DAYS_BACK = 90

interface Props {
  of: DayOfEntry
  hasData: (day: IsoDay) => boolean
}

/** For which day something is entered on the older screens. */
export const EntryDay = observer(function EntryDay({ of, hasData }: Props) {
  const app = useApp()
  const { haptics } = app.platform
  const t = useTexts(kitTexts)
  const { day, label, rangeLabel, stripDate } = of
  const choose = async (preset: DatePreset) => {
    haptics.selection()
    // Read at the tap and not while drawing, so a page left open past midnight offers the right
    // days.
    const today = app.get(ServerClock).today
    const bounds = { title: t.customDate, min: addDays(today, -DAYS_BACK), max: today }
    // Only "Custom" waits for a picked day. If none comes, choosePreset returns early and the
    // earlier choice stands.
    of.choosePreset(preset, preset === 'Custom' ? await pickDate({ ...bounds, initial: day }) : undefined)
  }
  return (
    <DateRangeSelector
      selectedLabel={label}
      selectedDate={day}
      rangeLabel={rangeLabel}
      stripDate={stripDate}
      onPillTapped={choose}
      onDateChanged={of.chooseDay}
      hasData={hasData}
    />
  )
})
