import type { ReactNode } from 'react'
import { useAllTexts } from '#l10n/useTexts.ts'

/** Below it every class can read every text at once. */
export function WithAllTexts({ children }: { children: ReactNode }) {
  useAllTexts()
  return children
}
