import { observer } from 'mobx-react-lite'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { BillTile } from './BillTile.tsx'
import type { SaleEntryState } from './SaleEntryState.ts'
import styles from './salesEntry.module.css'

const SORTS = [
  { value: 'price', label: 'Price' },
  { value: 'size', label: 'Size' },
  { value: 'brand', label: 'Brand' },
  { value: 'stock', label: 'Stock' },
] as const

interface Props {
  state: SaleEntryState
}

/** Which of the goods are in view. */
export const EntryFilters = observer(function EntryFilters({ state }: Props) {
  const t = useTexts(salesTexts)
  const { category, range, shownAlone, visible } = state
  const sort = async () => {
    const by = await choose({ as: 'sheet', title: 'Sort', options: SORTS, selected: state.sort })
    if (by) state.sortBy(by)
  }
  return (
    <div className={styles.filters}>
      <V2SearchField hint={t.searchProducts} value={state.search} onChange={state.find} testId="sale-search" />
      <ChoiceChips
        scroll
        label="Category"
        items={state.categories.map((value) => ({ value, label: value, testId: `sale-category-${value}` }))}
        value={category}
        onPick={(picked) => state.choose(picked === category ? undefined : picked)}
      />
      {state.ranges.length > 0 && (
        <ChoiceChips
          scroll
          label="Size"
          items={state.ranges.map((value) => ({ value, label: value }))}
          value={range}
          onPick={(picked) => state.choose(category, picked === range ? undefined : picked)}
        />
      )}
      <p className={styles.count}>
        <span data-testid="sale-count">Show {visible.length} Entry's</span>
        <Tap testId="sale-sort" onTap={sort}>
          Sort: {SORTS.find(({ value }) => value === state.sort)?.label}
        </Tap>
        {(category || shownAlone.size > 0) && (
          <Tap
            testId="sale-clear-filters"
            onTap={() => (shownAlone.size > 0 ? state.choose(category, range) : state.choose(undefined))}
          >
            Clear filters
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
  const { outOfView } = state
  return outOfView.length === 0 ? null : (
    <Tap className={styles.outOfView} testId="sale-out-of-view" onTap={() => state.showAlone(outOfView)}>
      {outOfView.length} more in this sale, not in view
    </Tap>
  )
})
