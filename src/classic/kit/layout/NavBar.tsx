import type { TabItem } from '#kit/controls/Tabs.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './NavBar.module.css'

interface Props<Value> {
  items: readonly TabItem<Value>[]
  value: Value
  label: string
  onPick: (value: Value) => unknown
}

/** At the lower edge of an older frame: from one of its pages to another. */
export const NavBar = <Value extends string | number>({ items, value, label, onPick }: Props<Value>) => (
  <nav className={styles.bar} aria-label={label}>
    {items.map((item) => (
      <Tap
        key={item.value}
        className={styles.item}
        aria-current={item.value === value ? 'page' : undefined}
        testId={item.testId}
        onTap={() => onPick(item.value)}
      >
        <span className={styles.icon}>{item.icon}</span>
        {item.label}
      </Tap>
    ))}
  </nav>
)
