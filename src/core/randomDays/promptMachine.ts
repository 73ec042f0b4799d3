import { createHash } from 'node:crypto'

// The shop's clock goes on when the app has nothing more to do. What waits for another thread, or for the machine's own
// clock, looks like that: on a busy machine minutes would pass meanwhile, and no seed would give the same day twice.

crypto.subtle.digest = async (_algorithm, data) => {
  const bytes = ArrayBuffer.isView(data) ? data : new Uint8Array(data)
  return new Uint8Array(
    createHash('sha256')
      .update(bytes as Uint8Array)
      .digest(),
  ).buffer
}

const { setTimeout: later } = globalThis
/** Of one millisecond, when none is asked for. */
const next = (work: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) =>
  ms > 0 ? later(work, ms, ...args) : setImmediate(work, ...args)
globalThis.setTimeout = next as typeof setTimeout
