import { useEffect, useState } from 'react'

// Without the address bar, whether it is there or not: the photo would jump in the middle of a line.
const sizeNow = () => {
  const { clientWidth: width, clientHeight: height } = document.documentElement
  return { width, height }
}

/** The page's height as it is without a keyboard, so that the photo stays where it is while somebody writes. */
export function useSteadyHeight(): number {
  const [size, setSize] = useState(sizeNow)
  useEffect(() => {
    const resized = () =>
      setSize((old) => {
        const now = sizeNow()
        const isTyping = document.activeElement?.matches('textarea, input')
        return isTyping && now.width === old.width && now.height < old.height ? old : now
      })
    addEventListener('resize', resized)
    return () => removeEventListener('resize', resized)
  }, [])
  return size.height
}
