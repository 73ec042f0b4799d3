/** How sure the server is, from 0 to 1. */
export const sureTone = (confidence: number): string =>
  confidence >= 0.8 ? 'var(--green-deep)' : confidence >= 0.5 ? 'var(--orange-deep)' : 'var(--red-deep)'

export const BOLD = { fontWeight: 700 } as const
