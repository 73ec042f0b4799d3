import type { ReactNode } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './GoodsTable.module.css'

export interface GoodsLine {
  readonly name: ReactNode
  /** Below the name, where it says more. */
  readonly brand?: string | false | undefined
  readonly size: string
  readonly quantity: number
  readonly totalAmount: number
}

interface Props {
  lines: readonly GoodsLine[]
  /** With a line around it, where no card does that. */
  isFramed?: boolean
}

/** What stands on a bill, for the older screens: each line with its size, how many and for how much. */
export function GoodsTable({ lines, isFramed }: Props) {
  const t = useTexts(olderTexts)
  return (
    <table className={styles.goods} data-framed={isFramed || undefined}>
      <thead>
        <tr>
          <th>{t.product}</th>
          <th>{t.size}</th>
          <th>{t.qty}</th>
          <th>{t.total}</th>
        </tr>
      </thead>
      <tbody>
        {lines.map(({ name, brand, size, quantity, totalAmount }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a bill may name the same goods twice, and no line moves
          <tr key={at}>
            <td>
              {name}
              {brand && <span className={styles.brand}>{brand}</span>}
            </td>
            <td>{sizeLabel(size)}</td>
            <td>{`x${quantity}`}</td>
            <td>{formatRupees(totalAmount)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
