import type { ReactNode } from 'react'
import styles from './Tabs.module.css'
import { Tap } from './Tap.tsx'

export interface TabItem<Value> {
  readonly value: Value
  readonly label: string
  readonly icon?: ReactNode
  /** After the label, such as how many wait. */
  readonly mark?: ReactNode
  readonly testId?: string
}

interface TabsProps<Value> {
  items: readonly TabItem<Value>[]
  value: Value
  onPick: (value: Value) => unknown
  /** With so many tabs the bar scrolls; with fewer they share its width. */
  scrollFrom?: number
  label?: string
}

/** The bar of a tabbed view. What the chosen tab shows is drawn by the caller. */
export const Tabs = <Value extends string | number>(props: TabsProps<Value>) => {
  const { items, value, onPick, scrollFrom = 4, label } = props
  return (
    <div className={items.length >= scrollFrom ? styles.scroll : styles.bar} role="tablist" aria-label={label}>
      {items.map((item) => (
        <Tap
          key={item.value}
          className={styles.tab}
          role="tab"
          aria-selected={item.value === value}
          testId={item.testId}
          onTap={() => onPick(item.value)}
        >
          {item.icon}
          {item.label}
          {item.mark && <span className={styles.mark}>{item.mark}</span>}
        </Tap>
      ))}
    </div>
  )
}
