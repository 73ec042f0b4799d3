import type { Around, WrittenEntry } from './AlreadyWritten.ts'

/** `there`: only what may be the same. */
export type AskedWritten = Around

/** The one question whether something is written already. The app lends its screen before the first page. */
export class WrittenQuestion {
  /** Answers which of them are the same; undefined: he hasn't said. */
  ask: (asked: AskedWritten) => Promise<readonly WrittenEntry[] | undefined> = () =>
    // Without an answer nothing may leave.
    Promise.reject(new Error('Nobody can be asked whether this is written already'))
}
