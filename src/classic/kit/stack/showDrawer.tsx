import type { ReactNode } from 'react'
import { pageStack } from '#kit/stack/PageStack.ts'
import styles from './showDrawer.module.css'

/** An older page's menu, which comes in from the side: `await showDrawer<Place>('Menu', (close) => <Places onPick={close} />)`. */
export const showDrawer = <Result,>(label: string, content: (close: (result?: Result) => void) => ReactNode) =>
  pageStack.push<Result>({
    as: 'dialog',
    shape: { label },
    content: (close) => (
      <nav className={styles.drawer} data-look="older" aria-label={label}>
        {content(close)}
      </nav>
    ),
  })
