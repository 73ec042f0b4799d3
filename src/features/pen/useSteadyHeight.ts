import { useEffect, useState } from 'react'

/**
 * The page's height that no keyboard and no address bar changes, only a turn of the phone: the photo would jump in the
 * middle of a line.
 */
export function useSteadyHeight(): number {
  const [size, setSize] = useState(() => ({ width: innerWidth, height: innerHeight }))
  useEffect(() => {
    const resized = () =>
      setSize((old) => (old.width === innerWidth ? old : { width: innerWidth, height: innerHeight }))
    addEventListener('resize', resized)
    return () => removeEventListener('resize', resized)
  }, [])
  return size.height
}
