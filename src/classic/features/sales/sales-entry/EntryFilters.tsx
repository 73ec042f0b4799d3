/*
 * Stands at the head of the product list and narrows, orders and counts what is below it. It keeps
 * nothing itself: search text, category, range and sort order are read from the shared
 * SaleEntryState, and each tap calls a method there, after which the observed values draw both
 * this part and the list anew. The tile for the bill hangs here too, so it scrolls away with the
 * filters.
 */
import { observer } from 'mobx-react-lite'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BillTile } from './BillTile.tsx'
import type { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'
import { saleEntryTexts } from './texts/index.ts'

interface Props {
  state: SaleEntryState
}

/** Which of the goods are in view. */
export const EntryFilters = observer(function EntryFilters({ state }: Props) {
  const { searchProducts } = useTexts(salesTexts)
  const t = useTexts(saleEntryTexts)
  const words = useTexts(olderTexts)
  const { stock } = useTexts(commonTexts)
  const ranges = useTexts(sizeRangeTexts)
  const kinds = useTexts(goodsKindTexts)
  // The const assertion keeps each value a literal type, so the answer of choose can go to sortBy
  // without a cast. The label of the current order is looked up in this list too, so each order
  // the state can hold needs an entry here.
  const sorts = [
    { value: 'price', label: t.price },
    { value: 'size', label: words.size },
    { value: 'brand', label: words.brand },
    { value: 'stock', label: stock },
  ] as const
  const { category, range, shownAlone, visible } = state
  const sort = async () => {
    const by = await choose({ as: 'sheet', title: t.sort, options: sorts, selected: state.sort })
    // Closing the sheet answers nothing, and the order stays.
    if (by) state.sortBy(by)
  }
  // A second tap on a chosen chip takes the choice back. Picking a category passes no range along,
  // while picking a range hands the current category on with it. Clearing goes in steps: while
  // some products are shown alone, it calls choose with the category and range unchanged, and only
  // otherwise does it drop the category.
  return (
    <div className={styles.filters}>
      <V2SearchField hint={searchProducts} value={state.search} onChange={state.find} testId="sale-search" />
      <ChoiceChips
        scroll
        label={words.category}
        items={state.categories.map((value) => ({
          value,
          label: value === 'English' ? t.allButBeer : goodsKindName(kinds, value),
          testId: `sale-category-${value}`,
        }))}
        value={category}
        onPick={(picked) => state.choose(picked === category ? undefined : picked)}
      />
      {state.ranges.length > 0 && (
        <ChoiceChips
          scroll
          label={words.size}
          items={state.ranges.map((value) => ({ value, label: rangeName(ranges, value) }))}
          value={range}
          onPick={(picked) => state.choose(category, picked === range ? undefined : picked)}
        />
      )}
      <p className={styles.count}>
        <span data-testid="sale-count">{t.entriesShown(visible.length)}</span>
        <Tap testId="sale-sort" onTap={sort}>
          {t.sortedBy(sorts.find(({ value }) => value === state.sort)!.label)}
        </Tap>
        {(category || shownAlone.size > 0) && (
          <Tap
            testId="sale-clear-filters"
            onTap={() => (shownAlone.size > 0 ? state.choose(category, range) : state.choose(undefined))}
          >
            {words.clearFilters}
          </Tap>
        )}
      </p>
      <OutOfView state={state} />
      <BillTile state={state} />
    </div>
  )
})

/** Apart from the rest: each digit may change it. */
const OutOfView = observer(function OutOfView({ state }: Props) {
  const { notInView } = useTexts(saleEntryTexts)
  const { outOfView } = state
  // A tap hands over the very list that was counted, so as many products are asked for as the text
  // names.
  return outOfView.length === 0 ? null : (
    <Tap className={styles.outOfView} testId="sale-out-of-view" onTap={() => state.showAlone(outOfView)}>
      {notInView(outOfView.length)}
    </Tap>
  )
})
