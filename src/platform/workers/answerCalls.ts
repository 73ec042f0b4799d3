/** The other end of `WorkerCalls`, inside the worker. */
export function answerCalls(calls: object): void {
  const named = calls as Record<string, (...values: unknown[]) => unknown>
  self.onmessage = async ({ data: { id, call, values } }) => {
    try {
      const answer = await named[call]!(...values)
      // Handed over: copying a picture takes the page a frame or two.
      postMessage({ id, answer }, { transfer: answer instanceof ImageBitmap ? [answer] : [] })
    } catch (error) {
      postMessage({ id, error: error instanceof Error ? error.message : String(error) })
    }
  }
}
