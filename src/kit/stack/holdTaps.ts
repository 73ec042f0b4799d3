/** No tap reaches anything until the answer is called, nor takes the focus from where it is to return to. */
export function holdTaps(): () => void {
  const held = new AbortController()
  const ignore = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  for (const kind of ['mousedown', 'click']) addEventListener(kind, ignore, { capture: true, signal: held.signal })
  return () => held.abort()
}
