export type ConnectionKind = 'wifi' | 'mobile' | 'ethernet' | 'other' | 'none'

export interface Connectivity {
  readonly kind: ConnectionKind
  onChange(listener: (kind: ConnectionKind) => void): () => void
  /** Whether our server answers within three seconds. */
  reachable(): Promise<boolean>
}
