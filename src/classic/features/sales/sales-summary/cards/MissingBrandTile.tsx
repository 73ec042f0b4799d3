import { observer } from 'mobx-react-lite'
import { addItemSheet } from '#classic/features/sales/sale-review/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { PlusIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'

const NONE = 'No more in-stock products for this size — everything you have inventory for is already on the list'

/** Adds what was sold and stands in no row. */
export const MissingBrandTile = observer(function MissingBrandTile({ state }: { state: SalesSummaryState }) {
  const { summary, addedCount } = state
  const add = async () => {
    const candidates = state.addable
    if (candidates.length === 0) return SnackbarHelper.showInfo(NONE, 3000)
    const added = await open(addItemSheet, { candidates, categoryLabel: summary.kind, sizeLabel: summary.size })
    if (added) state.add(added.item.productId, added.quantity)
  }
  return (
    <Tap className={styles.missing} testId="summary-add" onTap={add}>
      <PlusIcon width={32} height={32} aria-hidden="true" />
      <span>
        <b>Add a missing brand</b>
        <small>Sold something not listed above? Add it here.</small>
      </span>
      {addedCount > 0 && <Tag tone="good" label={`${addedCount} added`} testId="summary-added" />}
    </Tap>
  )
})
