/** A sale register's page, a supplier's bill, a gate pass, no document at all, or not recognised. */
export type KaagazKism = 'saleSheet' | 'invoice' | 'gatePass' | 'photo' | 'anjaan'

/** What kind of paper a photo shows, as far as the phone can tell. */
export interface KaagazPehchan {
  readonly kind: KaagazKism
  /** How many lines of text were read. */
  readonly lines: number
  /** The words that told it. */
  readonly hits: readonly string[]
}

export const unknownPaper: KaagazPehchan = { kind: 'anjaan', lines: 0, hits: [] }
