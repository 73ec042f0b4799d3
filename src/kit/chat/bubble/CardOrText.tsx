import type { ReactNode } from 'react'
import styles from './V2Bubble.module.css'

/** A card loads when it is first seen. Until it is there, and when it can't be had, the text stands in its place. */
export const CardOrText = ({ card, children }: { card: ReactNode; children: ReactNode }) =>
  card ? (
    <>
      <div className={styles.own}>{card}</div>
      <div className={styles.instead}>{children}</div>
    </>
  ) : (
    children
  )
