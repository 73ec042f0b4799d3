/**
 * Works out the upper left corner of a message's menu from the bubble, the number of entries and
 * the screen.
 */
const MENU_WIDTH = 232
const ENTRY = 46

interface Rect {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

interface Wanted {
  readonly anchor?: Rect | undefined
  readonly alignRight?: boolean | undefined
  readonly entries: number
  readonly screen: { readonly width: number; readonly height: number }
}

/** Below the bubble, else above it, else at the lower edge of the screen. */
export function menuPlace({ anchor, alignRight, entries, screen }: Wanted): { left: number; top: number } {
  // The height is reckoned, not measured, so `ENTRY` and the 12 must agree with how the menu is
  // drawn.
  const height = ENTRY * entries + 12
  if (!anchor) return { left: (screen.width - MENU_WIDTH) / 2, top: (screen.height - height) / 2 }
  const wanted = alignRight ? anchor.right - MENU_WIDTH : anchor.left
  // Keeps 8 free at both sides, even for a bubble near the edge.
  const left = Math.max(8, Math.min(wanted, screen.width - MENU_WIDTH - 8))
  const below = anchor.bottom + 8
  if (below + height <= screen.height - 16) return { left, top: below }
  const above = anchor.top - 8 - height
  // A menu too high for the screen starts at 16 and runs out below.
  return { left, top: above >= 16 ? above : Math.max(16, screen.height - height - 16) }
}
