export interface Lifecycle {
  readonly state: 'front' | 'hidden'
  onChange(listener: (state: 'front' | 'hidden') => void): () => void
  /** The page may not come back: write what is still in memory. Heard each time the page is hidden, and at its end. */
  onLeaving(listener: () => void): () => void
}
