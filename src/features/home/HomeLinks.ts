/** What the address of the home asks for. */
export interface HomeLinks {
  readonly group?: string | undefined
  readonly record?: string | undefined
  /** "today", "stock" or "accounts". */
  readonly tab?: string | undefined
}
