/**
 * The results in the order of the items, a few at a time. After a failure the others still run to their end; then the
 * whole call fails with the first error.
 */
export async function mapConcurrent<T, R>(
  items: readonly T[],
  work: (item: T) => Promise<R>,
  atOnce = 4,
): Promise<R[]> {
  const waiting = [...items].entries()
  const results: R[] = new Array(items.length)
  const worker = async () => {
    for (const [index, item] of waiting) results[index] = await work(item)
  }
  const ends = await Promise.allSettled(Array.from({ length: Math.min(atOnce, items.length) }, worker))
  const failure = ends.find((end) => end.status === 'rejected')
  if (failure) throw failure.reason
  return results
}
