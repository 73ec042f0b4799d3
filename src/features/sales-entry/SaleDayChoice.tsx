/*
 * Lets the user pick typed or AI entry and the day that the sale is for. Choices go straight to
 * the shared setup state, and the controls are drawn again from what it then holds. Days with
 * sales are marked once the state has loaded them; until then no day is marked, and a failed load
 * of the sheets adds a note below.
 */
import { observer } from 'mobx-react-lite'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { Segment } from '#kit/controls/Segment.tsx'
import { DateRangeSelector } from '#kit/dates/DateRangeSelector.tsx'
import { type DatePreset, datePresets } from '#kit/dates/HeroDateHeader.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { SetupState } from './SetupState.ts'

const DAYS_BACK = 90
const MODES = [
  { value: 'manual', label: 'Manual Entry', testId: 'setup-manual' },
  { value: 'ai', label: 'Entry With AI', testId: 'setup-ai' },
] as const

/**
 * Narrows a free label to a known preset; any other text gives undefined, and the selector then
 * falls back to "Yesterday".
 */
const presetOf = (label: string | undefined): DatePreset | undefined => datePresets.find((preset) => preset === label)

/** How and for which day a sale is entered. */
export const SaleDayChoice = observer(function SaleDayChoice({ state }: { state: SetupState }) {
  const { platform } = useApp()
  const { filter, day, soldDays, sold } = state
  const choosePreset = async (preset: DatePreset) => {
    platform.haptics.selection()
    // Read at each tap, so the bounds move on after midnight. On 2025-03-31 the picker reaches
    // back to 2024-12-31.
    const today = phoneToday(platform.clock.now())
    const bounds = { title: 'Select custom date', min: addDays(today, -DAYS_BACK), max: today }
    state.choosePreset(preset, preset === 'Custom' ? await pickDate({ ...bounds, initial: day }) : undefined)
  }
  return (
    <>
      <Segment look="v2" label="Entry" items={MODES} value={state.mode} onPick={state.setMode} />
      <DateRangeSelector
        selectedLabel={presetOf(filter.label) ?? 'Yesterday'}
        selectedDate={day}
        rangeLabel={presetOf(filter.rangeLabel)}
        stripDate={filter.stripDate}
        onPillTapped={choosePreset}
        onDateChanged={state.chooseDay}
        hasData={(one) => soldDays.value?.has(one) ?? false}
      />
      {sold.hasFailed && <ListNote isBad text="Failed to load daily sales records" />}
    </>
  )
})
