/*
 * Offers a tile for putting a further product into the sale by hand, with a tag that counts those
 * added. A tap takes the candidates from the shared state, has one of them chosen with its
 * quantity in a sheet, and hands both back to the state, which keeps the rows.
 */
import { observer } from 'mobx-react-lite'
import { addItemSheet } from '#classic/features/sales/sale-review/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { PlusIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'
import { salesSummaryTexts } from '../texts/index.ts'

/** Adds what was sold and stands in no row. */
export const MissingBrandTile = observer(function MissingBrandTile({ state }: { state: SalesSummaryState }) {
  const t = useTexts(salesSummaryTexts)
  const { beer, whisky } = useTexts(olderTexts)
  const ranges = useTexts(sizeRangeTexts)
  const { summary, addedCount } = state
  const add = async () => {
    const candidates = state.addable
    // An empty list ends here with a message, so the sheet isn't opened with nothing to choose
    // from.
    if (candidates.length === 0) return SnackbarHelper.showInfo(t.nothingToAdd, 3000)
    // An empty kind is passed on as it is, so no category is named; 'Beer' takes the beer word and
    // any other kind the whisky word.
    const added = await open(addItemSheet, {
      candidates,
      categoryLabel: summary.kind && (summary.kind === 'Beer' ? beer : whisky),
      sizeLabel: rangeName(ranges, summary.size),
    })
    // Without a result from the sheet the state stays as it was.
    if (added) state.add(added.item.productId, added.quantity)
  }
  return (
    <Tap className={styles.missing} testId="summary-add" onTap={add}>
      <PlusIcon width={32} />
      <span>
        <b>{t.addMissing}</b>
        <small>{t.addMissingExplained}</small>
      </span>
      {addedCount > 0 && <Tag tone="good" label={t.addedCount(addedCount)} testId="summary-added" />}
    </Tap>
  )
})
