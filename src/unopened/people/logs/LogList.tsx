import { type ReactElement, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import styles from './logs.module.css'

/** Of a message on one line. */
const ROW_PX = 83
const SOON_MS = 50
/** As many as a phone shows. */
const SCREENFUL = 7

interface Props<T> {
  rows: ArrayLike<T>
  /** Changes with each line that is new: the list goes to its end. undefined: it stays where it is. */
  newest: unknown
  children: (row: T, at: number) => ReactElement
}

/** Lines, the newest at the end. Only those in sight are drawn. */
export function LogList<T>({ rows, newest, children }: Props<T>) {
  const place = useRef<HTMLDivElement>(null)
  const list = useRef<VirtualizerHandle>(null)
  const last = rows.length - 1
  const goToEnd = (smooth: boolean) => list.current?.scrollToIndex(last, { align: 'end', smooth })
  const go = useRef(goToEnd)
  useEffect(() => {
    go.current = goToEnd
  })
  const [isNew, setNew] = useState(true)
  const begins = isNew && newest !== undefined
  // At once, or the oldest rows would be read and drawn for nothing. It is as long as it is only once it has been measured.
  const beginAtEnd = () => {
    if (begins && place.current) place.current.scrollTop = place.current.scrollHeight
  }
  useLayoutEffect(beginAtEnd)
  // The list by itself draws nothing before it has been measured, and that takes one picture more.
  const atFirst = useMemo(() => Array.from({ length: SCREENFUL }, (_, at) => last - at).filter((at) => at >= 0), [last])
  useEffect(() => {
    if (newest === undefined) return
    const soon = setTimeout(() => {
      setNew(false)
      go.current(false)
    }, SOON_MS)
    return () => clearTimeout(soon)
  }, [newest])
  return (
    <>
      <div ref={place} className={styles.list} data-testid="logs">
        <Virtualizer
          ref={list}
          scrollRef={place}
          itemSize={ROW_PX}
          keepMounted={begins ? atFirst : undefined}
          item={TappableRow}
          data={rows}
          onResize={beginAtEnd}
        >
          {children}
        </Virtualizer>
      </div>
      <div className={styles.toEnd}>
        <IconButton
          label="To the newest"
          icon={<OpenIcon width={26} />}
          testId="logs-end"
          onTap={() => goToEnd(last < 1000)}
        />
      </div>
    </>
  )
}
