import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'

/** As long as a second tap may belong to the first. */
const DOUBLE_TAP_MS = 700

/**
 * Whether a list has stood still long enough for its buttons to be meant by a tap. When a row leaves or comes, another
 * one stands under the finger that has just tapped. `rows` are their ids; the first ones to come are still at once.
 */
export function useStill(rows: readonly string[]): boolean {
  const { clock } = useApp().platform
  const place = rows.join()
  const [seen, setSeen] = useState(place)
  const hasMoved = seen !== place
  useEffect(
    () => (hasMoved ? clock.after(seen ? DOUBLE_TAP_MS : 0, () => setSeen(place)) : undefined),
    [clock, hasMoved, seen, place],
  )
  return !hasMoved || !seen
}
