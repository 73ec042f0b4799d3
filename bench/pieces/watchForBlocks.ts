/** Answers at its end the longest time in which the page could do nothing else, in milliseconds. */
export function watchForBlocks(): () => number {
  let longest = 0
  let last = performance.now()
  const channel = new MessageChannel()
  const tick = () => {
    const now = performance.now()
    longest = Math.max(longest, now - last)
    last = now
    channel.port2.postMessage(0)
  }
  channel.port1.onmessage = tick
  tick()
  return () => {
    channel.port1.close()
    return longest
  }
}
