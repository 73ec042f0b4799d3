import { useEffect, useRef } from 'react'

interface Props {
  stream: MediaStream
  /** Another one: something has joined the stream. */
  tick?: number | undefined
  className: string | undefined
  testId: string
}

/** A live picture. It is always without sound, which plays whatever page is open. */
export function StreamView({ stream, tick, className, testId }: Props) {
  const place = useRef<HTMLVideoElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new track of the same stream is taken up only anew
  useEffect(() => {
    const video = place.current
    if (!video) return
    video.srcObject = stream
    video.play().catch(() => {})
    return () => {
      video.srcObject = null
    }
  }, [stream, tick])
  return <video ref={place} className={className} data-testid={testId} muted playsInline autoPlay />
}
