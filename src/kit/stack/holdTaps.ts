/** No tap reaches anything until the answer is called. */
export function holdTaps(): () => void {
  const held = new AbortController()
  const ignore = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('click', ignore, { capture: true, signal: held.signal })
  return () => held.abort()
}
