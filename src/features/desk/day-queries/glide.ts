/**
 * Calls `step` with shares from 0 to 1, fast first and slow at the end; only with 1 when the phone asks for less
 * movement. Call the answer to stop.
 */
export function glide(ms: number, step: (share: number) => void): () => void {
  if (prefersStillness()) {
    step(1)
    return () => {}
  }
  const start = performance.now()
  let frame = 0
  const next = (now: number) => {
    const share = Math.min(1, Math.max(0, (now - start) / ms))
    if (share < 1) frame = requestAnimationFrame(next)
    step(1 - (1 - share) ** 3)
  }
  frame = requestAnimationFrame(next)
  return () => cancelAnimationFrame(frame)
}

export const prefersStillness = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches
