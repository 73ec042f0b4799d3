/** What an entry tells its view as long as nobody knows whether it has arrived, and the ways out for its user. */
export interface EntryInDoubt {
  /**
   * What the last look has shown. undefined: nobody could look. cameAsFirst: an earlier try is in the books, and the
   * fields show that one again. toCompare: only its user can tell, by this.
   */
  readonly known: 'missing' | 'cameAsFirst' | { readonly toCompare: string } | undefined
  /** Whether it can be looked for at all. */
  readonly hasList: boolean
  readonly mayCorrect: boolean
  save(): Promise<unknown>
  /** Sends nothing. When it is there, the next `save` says so. */
  look(): Promise<boolean | undefined>
  /** The fields are free again, and the next try takes the place of those before. */
  correct(): Promise<void>
  /** He gives it up: the form is as it began. */
  drop(): Promise<void>
  /** Where only he can tell. After "No" the look says "missing". */
  say(isThere: boolean): Promise<void>
}
