import { observer } from 'mobx-react-lite'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PickField } from '../controls/PickField.tsx'
import { pickDate } from './pickDate.ts'
import { dateControlTexts } from './texts/index.ts'

interface Props {
  label: string
  /** Missing until one is chosen. */
  value: IsoDay | undefined
  /** How many days before today can be chosen; any unless said. */
  daysBack?: number
  /** How an older form writes it: 'dd MMM yyyy'. */
  older?: string
  disabled?: boolean
  testId?: string
  onChange: (day: IsoDay) => unknown
}

/** The day of an entry, up to the server's today. */
export const DayField = observer(function DayField({ label, value, daysBack, older, ...props }: Props) {
  const { chooseDate } = useTexts(dateControlTexts)
  const dates = useTexts(dateTexts)
  const { date } = useDates()
  const today = useApp().get(ServerClock).today
  const pick = async () => {
    const min = daysBack === undefined ? undefined : addDays(today, -daysBack)
    const day = await pickDate({ title: label, min, max: today, initial: value })
    if (day) props.onChange(day)
  }
  return (
    <PickField
      look={older ? 'older' : 'v2'}
      label={label}
      hint={chooseDate}
      value={value && (older ? date(value, older) : formatDayLabel(dates, value, today))}
      testId={props.testId}
      onTap={props.disabled ? undefined : pick}
    />
  )
})
