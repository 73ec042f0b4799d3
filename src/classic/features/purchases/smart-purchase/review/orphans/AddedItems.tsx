/*
 * Lists the goods added by hand, each with a button to remove it, and ends with a button that adds
 * another. That button follows the state newProducts keeps for this review: it is busy while a new
 * product is being saved, and when the outcome is unknown it checks again instead of starting
 * another addition. The heading and the rows come from review.added, and the component is an
 * observer, so they follow the review without state of their own.
 */
import { observer } from 'mobx-react-lite'
import { formatExactRupees } from '#core/money/rupees.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { AddIcon, CloseIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { Row } from '#kit/layout/Row.tsx'
import shared from '#kit/theme/shared.module.css'
import { useStill } from '#kit/touch/useStill.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { addMissingItem } from '../pick/addMissingItem.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './orphans.module.css'

/** Goods that the reading has missed, and how to add more of them. */
export const AddedItems = observer(function AddedItems({ review }: { review: PurchaseReview }) {
  const app = useApp()
  const t = useTexts(reviewTexts)
  const { notKnownYet, checkAgain } = useTexts(formTexts)
  const { remove } = useTexts(commonTexts)
  // Both are read during render, which is what lets the observer notice later changes to them.
  const { added, newProducts } = review
  const state = newProducts.stateOf(review)
  // Rows are keyed by position, so after a removal the next item moves up under the same button.
  // While isStill is false the buttons have no handler, and a quick second tap can't remove the
  // item that has just moved there.
  const isStill = useStill(added.map((item) => rowValues(item).resolvedDisplayName))
  return (
    <section className={shared.stack10}>
      {added.length > 0 && <h3 className={styles.heading}>{t.addedByYou(added.length)}</h3>}
      {added.map((item, at) => (
        <Row
          // biome-ignore lint/suspicious/noArrayIndexKey: one product may be added twice
          key={at}
          line
          lead={<span className={styles.tag}>{t.isAdded}</span>}
          title={<b>{rowValues(item).resolvedDisplayName}</b>}
          sub={aboutAdded(t, item)}
          trail={
            <IconButton
              label={remove}
              icon={<CloseIcon width={20} />}
              testId={`added-${at}-remove`}
              onTap={isStill ? () => review.remove(item) : undefined}
            />
          }
          testId={`added-${at}`}
        />
      ))}
      <FormError isOpen text={state === 'unknown' ? notKnownYet : undefined} />
      <CustomButton
        kind="outlined"
        accent="var(--green-deep)"
        icon={<AddIcon />}
        label={state === 'unknown' ? checkAgain : t.addMissingItem}
        sub={t.addMissingItemExplained}
        busy={state === 'saving'}
        testId="purchase-add-missing"
        onTap={() => (state === 'unknown' ? newProducts.again(review) : addMissingItem(app, review))}
      />
    </section>
  )
})

/**
 * Builds a line such as "12 bottles × ₹100 = ₹1,200  ·  750ml", wording aside. The total is the
 * worth that rowValues gives and isn't multiplied here. A missing quantity counts as 0, and an
 * empty size label is dropped together with its separator.
 */
function aboutAdded(t: TextsOf<typeof reviewTexts>, item: SmartPurchaseItem): string {
  const { quantity = 0, costPerBottle, worth } = rowValues(item)
  const sum = `${t.bottles(quantity)} × ${formatExactRupees(costPerBottle)} = ${formatExactRupees(worth)}`
  return [sum, sizeLabel(item.size)].filter(Boolean).join('  ·  ')
}
