import { type ReactNode, useEffect, useRef } from 'react'
import { DragIcon } from '#kit/icons.ts'
import { listenForOrder } from '../touch/listenForOrder.ts'
import styles from './SortableList.module.css'

interface Props<T> {
  items: readonly T[]
  /** The same wherever the item stands. */
  keyOf: (item: T) => string
  /** Holds a `SortHandle`: rows move by that alone, and everywhere else a finger scrolls. */
  children: (item: T, at: number) => ReactNode
  /** `to` is the place at which the item stands afterwards. */
  onMove: (from: number, to: number) => void
  testId?: string
}

/** Rows in an order that the user makes. */
export function SortableList<T>({ items, keyOf, children, onMove, testId }: Props<T>) {
  const list = useRef<HTMLOListElement>(null)
  useEffect(() => listenForOrder(list.current!, onMove), [onMove])
  return (
    <ol ref={list} className={styles.list} data-testid={testId}>
      {items.map((item, at) => (
        <li key={keyOf(item)}>{children(item, at)}</li>
      ))}
    </ol>
  )
}

export const SortHandle = ({ label, testId }: { label: string; testId?: string }) => (
  <button type="button" className={styles.handle} data-sort-handle aria-label={label} data-testid={testId}>
    <DragIcon width={22} />
  </button>
)
