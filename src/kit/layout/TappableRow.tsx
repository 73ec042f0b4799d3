import type { CustomItemComponentProps } from 'virtua'

/** `item` of a `Virtualizer` whose rows are tapped: it takes no taps until a moment after each scroll, and a quick finger's were lost. */
export function TappableRow({ ref, style, children }: CustomItemComponentProps) {
  return (
    <div ref={ref} style={{ ...style, pointerEvents: 'auto' }}>
      {children}
    </div>
  )
}
