import { type ReactNode, useLayoutEffect, useRef } from 'react'

interface Props {
  /** Told after the first layout, and whenever it is another one. */
  onHeight: (height: number) => void
  children: ReactNode
}

/** Tells how high its content is. */
export function NaapBox({ onHeight, children }: Props) {
  const box = useRef<HTMLDivElement>(null)
  const tell = useRef(onHeight)
  useLayoutEffect(() => {
    tell.current = onHeight
  })
  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) => entry && tell.current(entry.borderBoxSize[0]!.blockSize))
    observer.observe(box.current!)
    return () => observer.disconnect()
  }, [])
  return <div ref={box}>{children}</div>
}
