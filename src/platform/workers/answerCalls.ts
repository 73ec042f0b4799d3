/** The other end of `WorkerCalls`, inside the worker. */
export function answerCalls(calls: object): void {
  const named = calls as Record<string, (...values: unknown[]) => unknown>
  self.onmessage = async ({ data: { id, call, values } }) => {
    try {
      postMessage({ id, answer: await named[call]!(...values) })
    } catch (error) {
      postMessage({ id, error: error instanceof Error ? error.message : String(error) })
    }
  }
}
