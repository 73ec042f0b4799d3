/** For work that nobody waits for: whatever the page still has to draw or to answer comes first. */
export function whenIdle(work: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, { timeout: 2000 })
  else setTimeout(work)
}
