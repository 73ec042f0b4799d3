/** Ends when what was drawn last is on the screen. Where nothing is drawn it ends soon. */
export const painted = (): Promise<void> =>
  new Promise((seen) => {
    if ('requestAnimationFrame' in globalThis) requestAnimationFrame(() => setTimeout(seen))
    else setTimeout(seen)
  })
