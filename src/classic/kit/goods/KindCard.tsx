/*
 * Draws a tappable card: the picture of a kind with marks over it, then a title, a line below
 * that, and two figures beside their icons. It formats nothing and keeps no state, so the caller
 * hands over finished texts.
 */
import type { ReactNode } from 'react'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { StockIcon, WalletIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import styles from './KindCard.module.css'
import { KindPicture } from './KindPicture.tsx'

interface Props {
  kind: SaleKind
  isDone?: boolean
  /** Over its picture. */
  marks: ReactNode
  title: string
  sub: string
  /**
   * May be a text too, such as the "—" that `ifKnown` gives when the stock couldn't be had.
   */
  bottles: string | number
  value: string
  testId: string
  onTap: () => unknown
}

/** One kind of drink to choose, with what there is of it. */
export const KindCard = ({ kind, isDone = false, marks, title, sub, bottles, value, testId, onTap }: Props) => (
  <Card look="older" pad={0} testId={testId} onTap={onTap}>
    <KindPicture kind={kind} isDone={isDone}>
      {marks}
    </KindPicture>
    <span className={styles.words}>
      <b>{title}</b>
      <small>{sub}</small>
      <span>
        <StockIcon width={18} />
        {bottles}
        <WalletIcon width={18} />
        {value}
      </span>
    </span>
  </Card>
)
