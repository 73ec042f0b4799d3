/** What the address of the home asks for. */
export interface HomeLinks {
  readonly group?: string | undefined
  readonly record?: string | undefined
  /** "today", "stock" or "accounts". */
  readonly tab?: string | undefined
  /** Another object for each time that somebody is led here: the same notification may come twice. */
  readonly visit?: object | undefined
}
