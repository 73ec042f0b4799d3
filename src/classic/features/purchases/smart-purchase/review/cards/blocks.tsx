import type { ReactNode } from 'react'
import { FIRST_ADDED_NUMBER } from '#data/stock/smart-purchase/billFoot.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { AddIcon, StockIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { hasBottles, missingBottles, netBottles } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './cards.module.css'
import { sureTone } from './tones.ts'

interface FactProps {
  label: string
  ink?: string
  icon?: ReactNode
}

/** Something that is known of a row. */
export const Fact = ({ ink = 'var(--ink-soft)', ...fact }: FactProps) => (
  <Tag {...fact} ink={ink} fill="var(--container-low)" />
)

export const SizeTag = ({ size }: { size: string }) => <Fact label={sizeLabel(size) || '?'} ink="var(--indigo)" />

/** He has chosen a product of another size than the bill's, which stands before it. */
export const OtherSize = ({ size }: { size: string | undefined }) =>
  size && <Fact label={`→ ${sizeLabel(size)}`} ink="var(--orange-deep)" />

export const RowNumberBadge = ({ rowNumber }: { rowNumber: number }) => (
  <span className={styles.number}>{rowNumber >= FIRST_ADDED_NUMBER ? '+' : `#${rowNumber}`}</span>
)

export const ConfidenceDot = ({ confidence }: { confidence: number }) => (
  <i className={styles.dot} style={{ backgroundColor: sureTone(confidence) }} />
)

/**
 * How many bottles a row has. read: what stands on the bill. matched, net: what comes on the shelf, and what is missing.
 * The card calls it, and so observes the row for it, too.
 */
export function quantityPill(t: TextsOf<typeof reviewTexts>, row: SmartPurchaseItem, as: 'matched' | 'read' | 'net') {
  const { quantityUnit, quantityRaw, quantityBottles = 0 } = row
  const { quantity = 0 } = rowValues(row)
  const missing = as === 'read' ? 0 : missingBottles(row)
  const bottles = as === 'read' ? quantityBottles : missing > 0 ? netBottles(row) : quantity
  // The bill's cases beside bottles that somebody has counted otherwise would add up to nothing.
  const isAsRead = as === 'read' || quantity === quantityBottles
  const isRead = hasBottles(row)
  const isInCases = quantityUnit === 'cases' && quantityRaw > 0 && isAsRead
  return (
    <span className={styles.pill} data-short={missing > 0 || undefined} data-small={as !== 'net' || undefined}>
      <StockIcon width={14} />
      {isInCases && (
        <span>
          <b>{quantityRaw}</b>
          {` ${t.cs(quantityRaw)}`}
        </span>
      )}
      {isInCases && '·'}
      {isRead ? (
        <b className={styles.bottles}>{t.bottles(bottles)}</b>
      ) : (
        <span>{as === 'matched' ? t.unknownQty : '?'}</span>
      )}
      {missing > 0 && <span className={styles.missing}>{`−${missing}`}</span>}
    </span>
  )
}

export function NewSku() {
  const { newSku } = useTexts(reviewTexts)
  return <Fact label={newSku} ink="var(--green-deep)" icon={<AddIcon />} />
}

const LOW_STOCK = 20

/** What the shop has of the product that a sure row names; undefined: it hasn't got that product. */
export function StockPill({ bottles }: { bottles: number | undefined }) {
  const t = useTexts(reviewTexts)
  const { outOfStock } = useTexts(olderTexts)
  if (bottles === undefined) return <NewSku />
  const icon = <StockIcon />
  if (bottles === 0) return <Fact label={outOfStock} ink="var(--amber-deep)" icon={icon} />
  const ink = bottles <= LOW_STOCK ? 'var(--orange-deep)' : 'var(--green-deep)'
  return <Fact label={t.stock(bottles)} ink={ink} icon={icon} />
}
