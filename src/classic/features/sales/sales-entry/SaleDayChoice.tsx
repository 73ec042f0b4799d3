/*
 * Puts the switch between entry by hand and with AI above the day of the sale. Both work on the
 * SetupState that is passed in, so the two screens that share one keep the same choice.
 */
import { observer } from 'mobx-react-lite'
import { EntryDay } from '#classic/kit/dates/EntryDay.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { SetupState } from './SetupState.ts'
import { saleEntryTexts } from './texts/index.ts'

/** How and for which day a sale is entered. */
export const SaleDayChoice = observer(function SaleDayChoice({ state }: { state: SetupState }) {
  const { dayOfEntry, soldDays } = state
  const t = useTexts(saleEntryTexts)
  // `as const` keeps the values as 'manual' and 'ai', which `setMode` takes; a plain string
  // wouldn't fit.
  const modes = [
    { value: 'manual', label: t.byHand, testId: 'setup-manual' },
    { value: 'ai', label: t.withAi, testId: 'setup-ai' },
  ] as const
  // Until the sold days have arrived, no day counts as having data.
  return (
    <>
      <Segment look="v2" label={t.howToEnter} items={modes} value={state.mode} onPick={state.setMode} />
      <EntryDay of={dayOfEntry} hasData={(one) => soldDays.value?.has(one) ?? false} />
    </>
  )
})
