import { type ReactNode, useState } from 'react'
import {
  activeFilters,
  BRAND_ORDERS,
  type BrandFilterConfig,
  NO_FILTERS,
} from '#classic/data/stock/brands/catalogueFilter.ts'
import { RangeSlider } from '#classic/kit/controls/RangeSlider.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import { toggled } from './CatalogueFilters.ts'
import styles from './catalogue.module.css'
import { FilterSection } from './FilterSection.tsx'

interface FilterOption {
  readonly id: string
  readonly label: string
  readonly mark?: string
}

interface Choices {
  readonly categories: readonly FilterOption[]
  readonly subcategories: readonly FilterOption[]
  readonly sizes: readonly string[]
}

interface Props extends Choices {
  /** As it is now. It changes only by "Apply Filters". */
  readonly initial: BrandFilterConfig
}

const [MIN, MAX, STEP] = [0, 10_000, 200]

export const showAdvancedFilters = (props: Props): Promise<BrandFilterConfig | undefined> =>
  showSheet<BrandFilterConfig>((close) => <AdvancedFilterSheet {...props} onApply={close} />, {
    look: 'older',
    maxHeight: 0.92,
  })

type SetName = 'selectedCategoryIds' | 'selectedSubcategoryIds' | 'selectedSizes'

function AdvancedFilterSheet({
  initial,
  categories,
  subcategories,
  sizes,
  onApply,
}: Props & { onApply: (config: BrandFilterConfig) => void }) {
  const { haptics } = useApp().platform
  const [config, setConfig] = useState(initial)
  const change = (part: Partial<BrandFilterConfig>) => setConfig({ ...config, ...part })
  const choose = (part: Partial<BrandFilterConfig>) => {
    haptics.selection()
    change(part)
  }
  const active = activeFilters(config)
  const { minPrice = MIN, maxPrice = MAX, sortBy, showOnboarded } = config
  const chips = (title: string, name: SetName, options: readonly FilterOption[]): ReactNode => (
    <FilterSection title={title}>
      {options.map(({ id, label, mark }) => (
        <Chip
          key={id}
          label={label}
          mark={mark}
          selected={config[name].has(id)}
          testId={`filter-${id}`}
          onTap={() => change({ [name]: toggled(config[name], id) })}
        />
      ))}
    </FilterSection>
  )
  const reset = (
    <Button
      kind="text"
      danger
      look="older"
      label="Reset"
      testId="filter-reset"
      haptic="selection"
      onTap={() => setConfig(NO_FILTERS)}
    />
  )
  return (
    <>
      <SheetHead title="Filters" beside={active > 0 && reset} />
      {chips('Categories', 'selectedCategoryIds', categories)}
      {chips('Subcategories', 'selectedSubcategoryIds', subcategories)}
      {chips(
        'Sizes',
        'selectedSizes',
        sizes.map((size) => ({ id: size, label: size })),
      )}
      <FilterSection title="Price Range" isPlain>
        <p className={styles.prices} data-testid="filter-prices">
          <span>₹{minPrice}</span>
          <span>₹{maxPrice}</span>
        </p>
        <RangeSlider
          min={MIN}
          max={MAX}
          step={STEP}
          value={[minPrice, maxPrice]}
          labels={['Lowest price', 'Highest price']}
          testId="filter-price"
          onChange={([from, to]) => change({ minPrice: from, maxPrice: to })}
        />
      </FilterSection>
      <FilterSection title="Sort By" isPlain>
        {BRAND_ORDERS.map(([order, label]) => (
          <PickLine
            key={order}
            group="brand-order"
            title={label}
            isPicked={order === sortBy}
            testId={`filter-${order}`}
            onPick={() => choose({ sortBy: order })}
          />
        ))}
      </FilterSection>
      <FilterSection title="Display Options" isPlain>
        <SwitchRow
          label="Show Onboarded Brands"
          isOn={showOnboarded}
          testId="filter-onboarded"
          onChange={(isOn) => choose({ showOnboarded: isOn })}
        />
      </FilterSection>
      <div className={styles.apply}>
        {active > 0 && <span data-testid="filter-active">{active} active</span>}
        <Button look="older" label="Apply Filters" minHeight={50} testId="filter-apply" onTap={() => onApply(config)} />
      </div>
    </>
  )
}
