import type { CustomItemComponentProps } from 'virtua'

/**
 * `item` of a `Virtualizer` whose rows are tapped: it takes no taps until a moment after each scroll, and a quick finger's
 * were lost. It also hides each row until it has measured it; nobody would see it before, and all in it is styled twice.
 */
export function TappableRow({ ref, style, children }: CustomItemComponentProps) {
  return (
    <div ref={ref} style={{ ...style, visibility: undefined, pointerEvents: 'auto' }}>
      {children}
    </div>
  )
}
