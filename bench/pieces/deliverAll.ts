/*
 * Answers the milliseconds until no queued text waits any more.
 */
import { deliver } from './deliver.ts'

export default (): Promise<number> => deliver(0)
