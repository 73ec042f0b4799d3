import { observer } from 'mobx-react-lite'
import { EntryDay } from '#classic/kit/dates/EntryDay.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import type { SetupState } from './SetupState.ts'

const MODES = [
  { value: 'manual', label: 'Manual Entry', testId: 'setup-manual' },
  { value: 'ai', label: 'Entry With AI', testId: 'setup-ai' },
] as const

/** How and for which day a sale is entered. */
export const SaleDayChoice = observer(function SaleDayChoice({ state }: { state: SetupState }) {
  const { filter, day, soldDays } = state
  return (
    <>
      <Segment look="v2" label="Entry" items={MODES} value={state.mode} onPick={state.setMode} />
      <EntryDay
        label={filter.label}
        day={day}
        rangeLabel={filter.rangeLabel}
        stripDate={filter.stripDate}
        onPreset={state.choosePreset}
        onDay={state.chooseDay}
        hasData={(one) => soldDays.value?.has(one) ?? false}
      />
    </>
  )
})
