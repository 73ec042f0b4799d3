import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'

/** As long as a second tap may belong to the first. */
export const DOUBLE_TAP_MS = 700

/**
 * Whether buttons have stood still long enough to be meant by a tap. When a row leaves or comes, or the next step puts
 * another button in the place of the last, that one stands under the finger that has just tapped. `shown` says what stands
 * there: the ids of the rows, or the step. The first to come are still at once.
 */
export function useStill(shown: readonly string[], ms = DOUBLE_TAP_MS): boolean {
  const { clock } = useApp().platform
  const place = shown.join()
  const [seen, setSeen] = useState(place)
  const hasMoved = seen !== place
  useEffect(
    () => (hasMoved ? clock.after(seen ? ms : 0, () => setSeen(place)) : undefined),
    [clock, hasMoved, seen, place, ms],
  )
  return !hasMoved || !seen
}
