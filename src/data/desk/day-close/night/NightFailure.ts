/**
 * uncertain: a form was sent, and nobody knows whether the server has it. others: somebody else has written this night, and
 * only he can prove it. held: the day, or what lies on the phone, can't be read as this person's night.
 */
export type NightCode = 'changed' | 'disabled' | 'invalid' | 'held' | 'others' | 'unavailable' | 'uncertain'

export class NightFailure extends Error {
  readonly code: NightCode
  /** The server has clearly said no. */
  readonly isRefused: boolean
  /** No server has answered at all: most often the line is gone. */
  readonly isUnanswered: boolean

  constructor(code: NightCode, { isRefused = false, isUnanswered = false } = {}) {
    super(code)
    this.code = code
    this.isRefused = isRefused
    this.isUnanswered = isUnanswered
  }
}

/**
 * Whether the answer may be another one soon. Who may not see a night, or has one that this app can't read, would wait for
 * it in vain.
 */
export const mayCome = (error: unknown): boolean =>
  !(error instanceof NightFailure) || (error.code === 'unavailable' && !error.isRefused)

export function nightNeeds(holds: boolean, code: NightCode): asserts holds {
  if (!holds) throw new NightFailure(code)
}
