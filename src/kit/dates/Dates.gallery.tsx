/*
 * Shows the date controls together on one page, with sample state instead of real data. The
 * selector, the strip and the pickDate button all read and set the same day, so a choice in one
 * appears in the others. The preset, the period and the range each stand alone. Closing either
 * picker without a choice gives undefined, and the old value stays.
 */
import { useState } from 'react'
import { DateRangeSelector } from '#classic/kit/dates/DateRangeSelector.tsx'
import type { DatePreset } from '#classic/kit/dates/HeroDateHeader.tsx'
import { addDays, type DayRange, type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { DayStrip } from '#unopened/kit/dates/DayStrip.tsx'
import { PeriodChips } from '#unopened/kit/dates/PeriodChips.tsx'
import { countdownMMSS, hindiDayMonth, weekdayDayMonth } from '#unopened/kit/dates/shortDates.ts'
import { pickDate, pickRange } from './pickDate.ts'

export default function Dates() {
  // Read again at each render, while the chosen day keeps the value it had at the first one.
  const today = phoneToday(useApp().platform.clock.now())
  const [day, setDay] = useState<IsoDay>(today)
  // Starts undefined, so the pickRange button shows no dates until a range is chosen.
  const [range, setRange] = useState<DayRange>()
  const [preset, setPreset] = useState<DatePreset>('Last 7 Days')
  const [period, setPeriod] = useState('today')
  // Made-up marks from the day of the month: the 15th gives 15 % 3 = 0 and has no data, the 16th
  // gives 1 and has some.
  const hasData = (some: IsoDay) => Number(some.slice(8)) % 3 > 0
  return (
    <main style={{ display: 'grid', gap: 16, paddingBlock: 16 }}>
      <DateRangeSelector
        selectedLabel={preset}
        selectedDate={day}
        rangeLabel={preset.startsWith('Last') ? preset : undefined}
        stripDate={day}
        onPillTapped={setPreset}
        onDateChanged={setDay}
        hasData={hasData}
      />
      <div style={{ display: 'grid', gap: 16, paddingInline: 16 }}>
        <DayStrip selected={day} done={new Set([addDays(today, -1), addDays(today, -3)])} onSelect={setDay} />
        <PeriodChips options={['today', '30d', 'last_month', '90d']} value={period} onPick={setPeriod} />
        <Button
          label={`pickDate: ${day}`}
          testId="pick-date"
          onTap={async () => setDay((await pickDate({ initial: day, max: today })) ?? day)}
        />
        <Button
          label={`pickRange: ${range ? `${range.from} – ${range.to}` : ''}`}
          testId="pick-range"
          onTap={async () => setRange((await pickRange({ initial: range, max: today })) ?? range)}
        />
        <p>
          {hindiDayMonth(day)} · {weekdayDayMonth(day)} · {countdownMMSS(75_000)}
        </p>
      </div>
    </main>
  )
}
