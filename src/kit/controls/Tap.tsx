import type { ButtonHTMLAttributes, Ref } from 'react'
import { useApp } from '#l10n/useApp.ts'
import type { Haptics } from '#platform/haptics/Haptics.ts'
import { useTap } from './useTap.ts'

export interface TapProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'type' | 'onClick' | 'disabled'> {
  /** While its promise runs, a second tap does nothing. Without it the element is disabled. */
  onTap?: (() => unknown) | undefined
  haptic?: keyof Haptics | undefined
  testId?: string | undefined
  ref?: Ref<HTMLButtonElement>
}

/** The native button below everything that can be tapped. It brings no look of its own. */
export function Tap({ onTap, haptic, testId, ...native }: TapProps) {
  const { haptics } = useApp().platform
  const tap = useTap(
    onTap &&
      (() => {
        if (haptic) haptics[haptic]()
        return onTap()
      }),
  )
  return <button {...native} type="button" data-testid={testId} disabled={!tap} onClick={tap} />
}
