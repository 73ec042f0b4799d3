import { useEffect, useState } from 'react'
import { painted } from '#core/async/painted.ts'

/** The same, but only once the picture is there in which it came: for long lists below the figure that one has come for. */
export function useNextPicture<T extends object>(value: T | undefined): T | undefined {
  const [shown, show] = useState<T>()
  useEffect(() => {
    if (!value) return show(undefined)
    let isWanted = true
    void painted().then(() => isWanted && show(value))
    return () => {
      isWanted = false
    }
  }, [value])
  return value && shown
}
