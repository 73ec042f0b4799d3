import type { Clock } from '#platform/clock/Clock.ts'

/** Rejects when it takes longer. `late`: what to do with what comes afterwards. */
export async function within<T>(clock: Clock, ms: number, work: Promise<T>, late?: (value: T) => unknown): Promise<T> {
  const { promise: tooLong, reject } = Promise.withResolvers<never>()
  const cancel = clock.after(ms, () => {
    reject(new Error(`It took over ${ms} ms`))
    if (late) work.then(late, () => {})
  })
  try {
    return await Promise.race([work, tooLong])
  } finally {
    cancel()
  }
}
