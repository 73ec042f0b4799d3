export interface Lifecycle {
  readonly state: 'front' | 'hidden'
  onChange(listener: (state: 'front' | 'hidden') => void): () => void
  /** The page may not come back: write what is still in memory. */
  onLeaving(listener: () => void): () => void
}
