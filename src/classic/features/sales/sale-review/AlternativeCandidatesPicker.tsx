/*
 * Offers the likely products for a row whose reading is in doubt, and takes one answer. A tap
 * marks the card, reports the match to the parent at once, and only then tries to save the row's
 * wording as an alias for the shop. The choice therefore doesn't depend on the saving. A message
 * tells how the saving went, under different conditions for success and failure.
 */
import { useEffect, useRef, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { aliasOfPick, isClosestRate, isLearnable } from '#data/sales/smart-sale/aliasOfPick.ts'
import type { AlternativeMatch, SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'
import { BrandAliasService } from '#data/stock/brands/BrandAliasService.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckedSealIcon, SparkleIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './picker.module.css'
import { saleReviewTexts } from './texts/index.ts'

export interface PickerProps {
  /**
   * The row as it was read. The wording and the product ids go into the alias, and the rate
   * decides which candidate is marked as closest.
   */
  row: Pick<
    SmartSaleExtractedItem,
    'ocrText' | 'originalAiBrand' | 'brandName' | 'productId' | 'originalProductId' | 'rate' | 'alternativeMatches'
  >
  shopId: string
  shopName: string
  /**
   * Called at most once while the picker is mounted, and before the alias is saved. The parent may
   * remove the picker in response.
   */
  onPicked: (match: AlternativeMatch) => void
}

/** Other products that a doubtful row may name. What is picked is also how the next page will be read. */
export default function AlternativeCandidatesPicker({ row, shopId, shopName, onPicked }: PickerProps) {
  const app = useApp()
  const t = useTexts(saleReviewTexts)
  // Undefined until something is picked. From then on it marks one card, dims the others and takes
  // the tap handler from all of them.
  const [pickedId, setPickedId] = useState<string>()
  // Two cards can be tapped before the first one is drawn as picked.
  const isPicked = useRef(false)
  const isShown = useIsShown()
  // Stands below the hooks on purpose: React needs the same hooks in the same order on every
  // render, also when the list becomes empty.
  if (row.alternativeMatches.length === 0) return null

  // The lock is a ref because state would change only with the next render, too late for a second
  // tap. The parent hears of the match before any waiting starts.
  const pick = async (match: AlternativeMatch) => {
    if (isPicked.current) return
    isPicked.current = true
    setPickedId(match.productId)
    onPicked(match)
    const { brandName, productId } = match
    // Uses the row from the render in which the tap happened, so a change the parent makes in
    // `onPicked` doesn't reach the alias.
    const alias = aliasOfPick(row, productId, shopId)
    // Not every pick teaches something. Such a pick still stands; it just ends here without a
    // message.
    if (!isLearnable(alias)) return
    // Has to be taken before the wait, so that it can tell afterwards whether the session is still
    // the one in which the pick was made.
    const isCurrent = app.session.sameAsNow()
    const isLearned = await app.get(BrandAliasService).learn(alias)
    if (isLearned && isShown()) SnackbarHelper.showSuccess(t.shortcutSaved(brandName, shopName))
    // Also when the pick has closed this: the row has said by then that the shortcut is being saved.
    if (!isLearned && isCurrent()) {
      SnackbarHelper.showError(t.shortcutNotSaved(brandName))
    }
  }
  return (
    <section className={styles.picker}>
      <p className={styles.head}>
        <SparkleIcon width={16} />
        <b>{t.didYouMean}</b>
        {row.ocrText?.trim() && <i data-lines="1">{t.onPage(row.ocrText)}</i>}
      </p>
      <div className={styles.cards}>
        {row.alternativeMatches.map((match) => (
          <Tap
            key={match.productId}
            className={styles.card}
            aria-pressed={match.productId === pickedId}
            data-dimmed={(pickedId !== undefined && match.productId !== pickedId) || undefined}
            testId={`candidate-${match.productId}`}
            onTap={pickedId === undefined ? () => pick(match) : undefined}
          >
            <Candidate match={match} rate={row.rate} isPicked={match.productId === pickedId} />
          </Tap>
        ))}
      </div>
    </section>
  )
}

interface CandidateProps {
  match: AlternativeMatch
  rate: number
  isPicked: boolean
}

/**
 * Each chip appears only when it has something to say: a price or confidence of 0 is left out.
 * Confidence is a fraction, so 0.87 shows as 87%.
 */
function Candidate({ match: { brandName, price, confidence }, rate, isPicked }: CandidateProps) {
  const { closestRate } = useTexts(saleReviewTexts)
  return (
    <>
      <span className={styles.name} data-lines="2">
        {brandName}
        {isPicked && <CheckedSealIcon width={16} />}
      </span>
      <span className={styles.chips}>
        {price > 0 && <span data-kind="price">{formatExactRupees(price)}</span>}
        {isClosestRate(rate, price) && <span data-kind="closest">{closestRate}</span>}
        {confidence > 0 && <span>{Math.round(confidence * 100)}%</span>}
      </span>
    </>
  )
}

/**
 * Returns a function rather than a value, because `pick` asks after its wait, when a value from
 * the render would be out of date. The effect sets the ref again on each mount, as React's strict
 * mode runs the cleanup once in between.
 */
function useIsShown(): () => boolean {
  const shown = useRef(false)
  useEffect(() => {
    shown.current = true
    return () => {
      shown.current = false
    }
  }, [])
  return () => shown.current
}
