import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import type { LiveCamera, NoCamera } from '#platform/camera/Camera.ts'

/** On while the view stands; another `attempt` opens it anew. undefined: it is still opening. */
export function useCamera(attempt = 0) {
  const { camera, lifecycle } = useApp().platform
  const [opened, setOpened] = useState<LiveCamera | NoCamera>()
  const [losses, setLosses] = useState(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt and each loss asks for the camera again
  useEffect(() => {
    let isShown = true
    let live: LiveCamera | undefined
    // Opening rejects when a part of the app could not be fetched.
    const opening = camera.open().catch(() => 'missing' as const)
    void opening.then((answer) => {
      if (typeof answer === 'object') live = answer
      if (isShown) setOpened(answer)
      else live?.stop()
    })
    // While nobody looked, another app may have taken the camera: the picture would stand still for ever.
    const stopHearing = lifecycle.onChange((state) => {
      if (state === 'front' && live?.picture.active === false) setLosses((count) => count + 1)
    })
    return () => {
      isShown = false
      stopHearing()
      live?.stop()
    }
  }, [camera, lifecycle, attempt, losses])
  return opened
}
