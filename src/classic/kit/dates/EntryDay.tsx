import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { pickDate } from '#kit/dates/pickDate.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import { DateRangeSelector } from './DateRangeSelector.tsx'
import { type DatePreset, datePresets } from './HeroDateHeader.tsx'

const DAYS_BACK = 90

const presetOf = (label: string | undefined): DatePreset | undefined => datePresets.find((preset) => preset === label)

interface Props {
  /** As the date filter keeps it. */
  label: string
  day: IsoDay
  rangeLabel: string | undefined
  stripDate: IsoDay | undefined
  /** `custom` is the day that was picked for "Custom"; without it he has changed his mind. */
  onPreset: (preset: DatePreset, custom?: IsoDay) => unknown
  onDay: (day: IsoDay) => unknown
  hasData: (day: IsoDay) => boolean
}

/** For which day something is entered on the older screens. */
export function EntryDay({ label, day, rangeLabel, stripDate, onPreset, onDay, hasData }: Props) {
  const app = useApp()
  const { haptics } = app.platform
  const t = useTexts(kitTexts)
  const choose = async (preset: DatePreset) => {
    haptics.selection()
    const today = app.get(ServerClock).today
    const bounds = { title: t.customDate, min: addDays(today, -DAYS_BACK), max: today }
    onPreset(preset, preset === 'Custom' ? await pickDate({ ...bounds, initial: day }) : undefined)
  }
  return (
    <DateRangeSelector
      selectedLabel={presetOf(label) ?? 'Custom'}
      selectedDate={day}
      rangeLabel={presetOf(rangeLabel)}
      stripDate={stripDate}
      onPillTapped={choose}
      onDateChanged={onDay}
      hasData={hasData}
    />
  )
}
