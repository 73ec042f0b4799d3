import type { ReactNode } from 'react'
import styles from '#kit/stack/AskView.module.css'
import { pageStack } from '#kit/stack/PageStack.ts'

/** Covers everything until the work is over; the user can't close it. Gives what the work gives, failures too. */
export async function blockWith<T>(content: ReactNode, work: Promise<T>): Promise<T> {
  const block = pageStack.add<void>({
    as: 'block',
    content: () => (
      <div className={styles.dialog} role="status">
        {content}
      </div>
    ),
  })
  try {
    return await work
  } finally {
    pageStack.close(block)
  }
}
