/*
 * Draws one shop's line in the list: its name, its number of sheets and its two sums, or words
 * where sums would mislead. AajRow settles what stands with the name, Figures what stands in place
 * of the sums, and both read the same Load. Old figures therefore stay visible after a failed
 * reload, with a retry beside the name.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { Load } from '#core/async/Load.ts'
import { formatSignedRupees as rupees } from '#core/money/amountText.ts'
import { type AajKiPankti, hasNoSale, hasNothing } from '#data/sales/periods/AajKiPankti.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { ReviewWords } from './ReviewWords.tsx'
import type { TodayProps } from './screens.ts'
import styles from './today.module.css'

interface Props {
  shop: TodayProps['shops'][number]
  /** Missing while its figures are those of other days. */
  row: Load<AajKiPankti> | undefined
  onTap: () => unknown
  onRetry: () => unknown
}

/** What one shop has sold. Its name is the button, and reaches over the whole row. */
export const AajRow = observer(function AajRow({ shop, row, onTap, onRetry }: Props) {
  const t = useTexts(salesTexts)
  const value = row?.value
  // False only for a load that failed with nothing to show. A missing row or one still on its way
  // passes, and gets dots instead of a count.
  const hasCount = !row?.hasFailed || value
  return (
    <li className={styles.row} data-testid={`v2-aaj-${shop.id}`}>
      <div className={styles.name}>
        {row?.hasFailed && value && (
          <Tap className={styles.stale} testId={`v2-aaj-baasi-${shop.id}`} onTap={onRetry}>
            {t.notRefreshedRetry}
          </Tap>
        )}
        <Tap className={styles.shop} onTap={onTap}>
          <span data-lines="4">{shop.name}</span>
        </Tap>
        {hasCount && !(value && (value.incomplete || hasNoSale(value))) && (
          <small data-testid={`v2-aaj-parche-${shop.id}`}>{value ? t.sheetCount(value.count) : '…'}</small>
        )}
      </div>
      <Figures row={row} shopId={shop.id} onRetry={onRetry} />
    </li>
  )
})

const Figures = observer(function Figures({
  row,
  shopId,
  onRetry,
}: Pick<Props, 'row' | 'onRetry'> & { shopId: string }) {
  const t = useTexts(salesTexts)
  const { value, hasFailed } = row ?? {}
  // Without a name the paragraph gets no test id.
  const words = (content: ReactNode, tone?: string, name?: string) => (
    <p className={styles.words} data-tone={tone} data-testid={name && `v2-aaj-${name}-${shopId}`}>
      {content}
    </p>
  )
  if (!value) {
    if (hasFailed) return words(t.figuresDidNotLoad, 'bad')
    return (
      <p className={styles.figures}>
        <span>…</span>
        <span>…</span>
      </p>
    )
  }
  // The order of these checks matters: each later one may take for granted that the earlier ones
  // didn't apply.
  if (hasNothing(value)) return words(t.noSheet, undefined, 'khaali')
  if (value.incomplete) {
    return (
      <Tap className={`${styles.words} ${styles.retry}`} testId={`v2-aaj-adhoora-${shopId}`} onTap={onRetry}>
        {t.salesSheetsRetry}
      </Tap>
    )
  }
  // The assertion leans on the check for hasNothing above: a row without a sale that comes this
  // far is expected to have a review.
  if (hasNoSale(value)) return words(<ReviewWords review={value.review!} />, 'warn', 'review')
  // React would write false into a data attribute as text, so undefined is used to leave the
  // attribute out when nothing is pending.
  return (
    <p className={styles.figures}>
      <b>{rupees(value.approved)}</b>
      <span data-waiting={value.pending > 0 || undefined}>{rupees(value.pending)}</span>
    </p>
  )
})
