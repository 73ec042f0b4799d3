/**
 * changed: it is no longer the item, the revision or the session that was opened. held: the server, or a saved step,
 * doesn't allow it now. unavailable: nobody knows what has become of it.
 */
export type CorrectionCode = 'changed' | 'disabled' | 'held' | 'unavailable' | 'forbidden'

export class CorrectionReplyFailure extends Error {
  readonly code: CorrectionCode
  /** With which the server has refused. */
  readonly status: number | undefined
  /** false: the server has certainly seen nothing of the step. */
  readonly mayHaveArrived: boolean

  constructor(code: CorrectionCode, status?: number, mayHaveArrived = true) {
    super(code)
    this.code = code
    this.status = status
    this.mayHaveArrived = mayHaveArrived
  }
}

export function failUnless(holds: boolean, code: CorrectionCode): asserts holds {
  if (!holds) throw new CorrectionReplyFailure(code)
}
