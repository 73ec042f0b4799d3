import { type ReactNode, Suspense } from 'react'
import { CatchFaults } from '#kit/stack/CatchFaults.tsx'
import { ScreenFault } from '#kit/stack/ScreenFault.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { WithAllTexts } from '#kit/stack/WithAllTexts.tsx'
import { useWorkTexts } from '#l10n/useTexts.ts'

interface Props {
  /** The home comes before the words of the screens that are opened from it. */
  isHome: boolean
  children: ReactNode
}

/** The way in does with few texts, the home with some. What lies behind them needs them all. */
export const BehindSignIn = ({ isHome, children }: Props) => (
  <CatchFaults fallback={(again) => <ScreenFault kind="notOpened" onRetry={again} />}>
    <Suspense fallback={<Waiting />}>
      {isHome ? <WithWorkTexts>{children}</WithWorkTexts> : <WithAllTexts>{children}</WithAllTexts>}
    </Suspense>
  </CatchFaults>
)

function WithWorkTexts({ children }: { children: ReactNode }) {
  useWorkTexts()
  return children
}
