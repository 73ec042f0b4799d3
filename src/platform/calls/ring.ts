const EVERY_MS = 3000
const SHAKE = [700, 300, 700]
/** Two short rings of two tones each, and a pause. */
const RINGS = [0, 0.6] as const
const LENGTH_S = 0.4

/** Without an earlier touch of the page the browser keeps it silent; it is heard from the first one on. */
export async function ring(until: AbortSignal): Promise<void> {
  if (until.aborted) return
  const context = new AudioContext()
  const wake = () => void context.resume().catch(() => {})
  addEventListener('pointerdown', wake, { signal: until })
  const once = () => {
    navigator.vibrate?.(SHAKE)
    if (context.state !== 'running') return wake()
    for (const start of RINGS) for (const tone of [440, 554]) sound(context, tone, context.currentTime + start)
  }
  once()
  const timer = setInterval(once, EVERY_MS)
  until.addEventListener('abort', () => {
    clearInterval(timer)
    navigator.vibrate?.(0)
    void context.close().catch(() => {})
  })
}

function sound(context: AudioContext, tone: number, at: number) {
  const volume = context.createGain()
  volume.gain.setValueAtTime(0, at)
  volume.gain.linearRampToValueAtTime(0.25, at + 0.03)
  volume.gain.setValueAtTime(0.25, at + LENGTH_S - 0.05)
  volume.gain.linearRampToValueAtTime(0, at + LENGTH_S)
  const source = context.createOscillator()
  source.frequency.value = tone
  source.connect(volume).connect(context.destination)
  source.start(at)
  source.stop(at + LENGTH_S)
}
