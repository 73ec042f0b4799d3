import { useEffect, useRef, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import type { LiveCamera, NoCamera } from '#platform/camera/Camera.ts'

/** On while the view stands. undefined: it is still opening. */
export function useCamera() {
  const { camera } = useApp().platform
  const [opened, setOpened] = useState<LiveCamera | NoCamera>()
  const live = useRef<LiveCamera>(undefined)
  useEffect(() => {
    let isShown = true
    void camera.open().then((answer) => {
      if (typeof answer === 'object') live.current = answer
      if (isShown) setOpened(answer)
      else live.current?.stop()
    })
    return () => {
      isShown = false
      live.current?.stop()
    }
  }, [camera])
  return opened
}
