import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { SetupState } from './SetupState.ts'
import { saleEntryTexts } from './texts/index.ts'

/** What leads to an entry. Before the day's sheets are there it would offer what is sold already, and it is entered twice. */
export const OnceSoldIsKnown = observer(function OnceSoldIsKnown({
  state,
  children,
}: {
  state: SetupState
  children: ReactNode
}) {
  const { salesDidNotLoad } = useTexts(saleEntryTexts)
  return (
    <LoadView
      // Another day is another list.
      key={state.day}
      of={state.sold}
      skeleton={<CardSkeleton height={230} />}
      failed={salesDidNotLoad}
      retryTestId="setup-again"
      failedTestId="setup-failed"
    >
      {() => children}
    </LoadView>
  )
})
