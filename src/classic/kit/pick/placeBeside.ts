interface Span {
  readonly top: number
  readonly bottom: number
}

const GAP = 12
const ENOUGH = 240
const within = (height: number) => Math.min(Math.max(height, 120), 320)

/** Where a list fits beside its field, in what the keyboard leaves of the screen. */
export function placeBeside(field: Span, seen: Span): { readonly isAbove: boolean; readonly maxHeight: number } {
  const below = seen.bottom - field.bottom - GAP
  const above = field.top - seen.top - GAP
  const isAbove = below < ENOUGH && below < above
  return { isAbove, maxHeight: within(isAbove ? above : below) }
}
