import { useEffect, useState } from 'react'

const ASK_AGAIN_MS = 60_000

/** Lets the newer app take over that the browser has fetched already; the page then starts afresh. */
export function useWaitingUpdate(): (() => void) | undefined {
  const [waiting, setWaiting] = useState<ServiceWorker>()
  useEffect(() => {
    const look = async () => {
      const registration = await navigator.serviceWorker?.getRegistration()
      if (registration?.waiting) setWaiting(registration.waiting)
      else await registration?.update()
    }
    // without a network there is nothing newer to be had
    const lookAgain = () => void look().catch(() => {})
    lookAgain()
    const timer = setInterval(lookAgain, ASK_AGAIN_MS)
    return () => clearInterval(timer)
  }, [])
  return (
    waiting &&
    (() => {
      navigator.serviceWorker.addEventListener('controllerchange', () => location.reload(), { once: true })
      waiting.postMessage({ type: 'SKIP_WAITING' })
    })
  )
}
