import { type ReactElement, useEffect, useLayoutEffect, useRef } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import styles from './logs.module.css'

const ROW_PX = 92
const SOON_MS = 50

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
  const isFirst = useRef(true)
  useLayoutEffect(() => {
    // At once, or the oldest rows would be read and drawn for nothing.
    if (isFirst.current && newest !== undefined) list.current?.scrollToIndex(last, { align: 'end' })
    isFirst.current = false
  }, [last, newest])
  useEffect(() => {
    if (newest === undefined) return
    const soon = setTimeout(() => go.current(false), SOON_MS)
    return () => clearTimeout(soon)
  }, [newest])
  return (
    <>
      <div ref={place} className={styles.list} data-testid="logs">
        <Virtualizer ref={list} scrollRef={place} itemSize={ROW_PX} item={TappableRow} data={rows}>
          {children}
        </Virtualizer>
      </div>
      <div className={styles.toEnd}>
        <IconButton
          label="To the newest"
          icon={<OpenIcon width={26} height={26} aria-hidden="true" />}
          testId="logs-end"
          onTap={() => goToEnd(last < 1000)}
        />
      </div>
    </>
  )
}
