import type { ReactNode } from 'react'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import styles from './KindPicture.module.css'

/** Bottles of this kind, and what is said over them. */
export const KindPicture = ({ kind, isDone, children }: { kind: SaleKind; isDone?: boolean; children?: ReactNode }) => (
  <span className={styles.picture} data-kind={kind} data-done={isDone || undefined}>
    {children}
  </span>
)
