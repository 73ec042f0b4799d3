/**
 * changed: it is no longer the item, the revision or the session that was opened. held: the server, or a saved step,
 * doesn't allow it now. unavailable: nobody knows what has become of it.
 */
export type CorrectionCode = 'changed' | 'disabled' | 'held' | 'unavailable' | 'forbidden'

export class CorrectionReplyFailure extends Error {
  readonly code: CorrectionCode

  constructor(code: CorrectionCode) {
    super(code)
    this.code = code
  }
}

export function failUnless(holds: boolean, code: CorrectionCode): asserts holds {
  if (!holds) throw new CorrectionReplyFailure(code)
}
