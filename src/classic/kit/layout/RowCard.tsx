import type { ReactNode } from 'react'
import { Card } from '#kit/layout/Card.tsx'
import { Row, type RowProps } from '#kit/layout/Row.tsx'
import styles from './RowCard.module.css'

interface Props extends Omit<RowProps, 'inCard'> {
  /** A button of its own, such as that of a menu: what lies in the row would be a part of the row's. */
  beside: ReactNode
  pad?: string
  cardTestId?: string
}

/** A card whose row can be tapped, with another button beside it. */
export const RowCard = ({ beside, pad = '12px 4px 12px 12px', cardTestId, ...row }: Props) => (
  <Card pad={pad} testId={cardTestId}>
    <div className={styles.card}>
      <Row inCard {...row} />
      {beside}
    </div>
  </Card>
)
