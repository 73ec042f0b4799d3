/*
 * Hands what a page loads to LoadView and gives failures one look across the pages that use it: a
 * red mark and the common retry label. The caller adds its own failure text and a function that
 * draws the value.
 */
import type { ReactNode } from 'react'
import { ErrorMarkIcon } from '#kit/icons.ts'
import { type Loading, LoadView } from '#kit/layout/LoadView.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { TONES } from './exciseFigures.ts'

interface Props<T> {
  of: Loading<T>
  failed: string
  children: (value: T) => ReactNode
}

/** What a page of the licences' home has loaded, or why it hasn't. */
export const ExciseView = <T,>({ of, failed, children }: Props<T>) => {
  const common = useTexts(commonTexts)
  return (
    <LoadView
      of={of}
      failed={failed}
      icon={<ErrorMarkIcon width={64} color={TONES.red} />}
      saysWhy
      retry={common.retry}
    >
      {children}
    </LoadView>
  )
}
