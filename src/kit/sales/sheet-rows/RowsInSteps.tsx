import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { painted } from '#core/async/painted.ts'
import { MovingRows } from '#kit/touch/MovingRows.tsx'

const STEP = 3
const heights = new WeakMap<object, number>()

interface Props {
  /** Whose rows they are. */
  of: object
  rows: readonly ReactNode[]
  /** The ids of those that can still be answered. */
  open: readonly string[]
  /** Called with each step that makes it higher, before that is seen. */
  onGrow?: ((rows: HTMLElement) => void) | undefined
  /** Below the last row. */
  children: ReactNode
}

/** Rows that come a few with each picture: hundreds at once would hold the page. */
export function RowsInSteps({ of, rows, open, onGrow, children }: Props) {
  // The first one brings its letters with it, which takes as long as several others.
  const [shown, show] = useState(1)
  // The chat takes away what scrolls off the screen. Drawn anew, it is as high as it was, or all around it would jump.
  const [height] = useState(() => heights.get(of))
  const box = useRef<HTMLDivElement>(null)
  const isWhole = shown >= rows.length
  useEffect(() => {
    if (isWhole) return
    let isWanted = true
    // Not in the picture itself: the chat measures its rows there, and would draw the next ones at once.
    void painted().then(() => isWanted && show(shown + STEP))
    return () => {
      isWanted = false
    }
  }, [shown, isWhole])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step makes it higher
  useLayoutEffect(() => {
    if (height === undefined && box.current) onGrow?.(box.current)
  }, [shown])
  useLayoutEffect(() => {
    const element = box.current
    return () => void (element && heights.set(of, element.offsetHeight))
  }, [of])
  return (
    <>
      <MovingRows ids={open} ref={box} minHeight={isWhole ? undefined : height}>
        {rows.slice(0, shown)}
      </MovingRows>
      {(isWhole || height !== undefined) && children}
    </>
  )
}
