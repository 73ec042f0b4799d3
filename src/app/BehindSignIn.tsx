import { type ReactNode, Suspense } from 'react'
import { CatchFaults } from '#kit/stack/CatchFaults.tsx'
import { ScreenFault } from '#kit/stack/ScreenFault.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useAllTexts } from '#l10n/useTexts.ts'

interface Props {
  children: ReactNode
}

/** The way in does with few texts. What lies behind it needs them all. */
export const BehindSignIn = ({ children }: Props) => (
  <CatchFaults fallback={(again) => <ScreenFault kind="notOpened" onRetry={again} />}>
    <Suspense fallback={<Waiting />}>
      <WithAllTexts>{children}</WithAllTexts>
    </Suspense>
  </CatchFaults>
)

function WithAllTexts({ children }: Props) {
  useAllTexts()
  return children
}
