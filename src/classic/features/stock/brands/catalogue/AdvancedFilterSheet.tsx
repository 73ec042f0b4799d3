/*
 * Lets somebody change all filters of the catalogue on a copy and hands the copy back as a whole.
 * Each chip, slider, line and switch writes a new config into the sheet's own state, from which
 * the next drawing takes its marks, prices and count. The caller's filters stay untouched until
 * "Apply Filters" gives the config to `onApply`, which closes the sheet with it.
 */
import { type ReactNode, useState } from 'react'
import { RangeSlider } from '#classic/kit/controls/RangeSlider.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { activeFilters, BRAND_ORDERS, type BrandFilterConfig, NO_FILTERS } from '#data/stock/brands/catalogueFilter.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { toggled } from './CatalogueFilters.ts'
import styles from './catalogue.module.css'
import { FilterSection } from './FilterSection.tsx'

/**
 * `id` is what goes into the config's set and into the test id; `label` and `mark` are only shown.
 */
interface FilterOption {
  readonly id: string
  readonly label: string
  readonly mark?: string
}

interface Choices {
  /**
   * Options come with their labels, but sizes come as they are stored and get theirs when they are
   * drawn.
   */
  readonly categories: readonly FilterOption[]
  readonly subcategories: readonly FilterOption[]
  readonly sizes: readonly string[]
}

interface Props extends Choices {
  /** As it is now. It changes only by "Apply Filters". */
  readonly initial: BrandFilterConfig
}

/**
 * The slider's ends and step in rupees. The ends also stand in for a bound that isn't set.
 */
const [MIN, MAX, STEP] = [0, 10_000, 200]

/**
 * Resolves to the config that was applied, or to undefined if the sheet went without one, so a
 * caller must check before using it.
 */
export const showAdvancedFilters = (props: Props): Promise<BrandFilterConfig | undefined> =>
  showSheet<BrandFilterConfig>((close) => <AdvancedFilterSheet {...props} onApply={close} />, { maxHeight: 0.92 })

/**
 * The parts of the config that are sets of strings. This lets one function draw all three groups
 * of chips.
 */
type SetName = 'selectedCategoryIds' | 'selectedSubcategoryIds' | 'selectedSizes'

function AdvancedFilterSheet({
  initial,
  categories,
  subcategories,
  sizes,
  onApply,
}: Props & { onApply: (config: BrandFilterConfig) => void }) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { haptics } = useApp().platform
  // Read once, when the sheet opens. A later change of `initial` wouldn't reach the copy.
  const [config, setConfig] = useState(initial)
  // Builds on the config of this drawing. Two calls in one event would both start from it and the
  // second would undo the first, so parts that belong together, such as both prices, go in one
  // call.
  const change = (part: Partial<BrandFilterConfig>) => setConfig({ ...config, ...part })
  // For lines and switches, with a tick of the phone. Chips and the slider call `change` directly.
  const choose = (part: Partial<BrandFilterConfig>) => {
    haptics.selection()
    change(part)
  }
  // Counted from the copy, so the number moves before anything is applied.
  const active = activeFilters(config)
  // An unset bound is drawn at its end. If the slider goes to 400 and 10,000, `minPrice` becomes
  // 400 and `maxPrice` undefined, which is read here as 10,000 again.
  const { minPrice = MIN, maxPrice = MAX, sortBy, showOnboarded } = config
  // `toggled` makes a new set at each tap, so the set that came with `initial` is never changed.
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
  // Empties the copy only, with order and switch as well. The catalogue follows when it is
  // applied.
  const reset = (
    <CustomButton
      kind="text"
      danger
      label={older.reset}
      testId="filter-reset"
      haptic="selection"
      onTap={() => setConfig(NO_FILTERS)}
    />
  )
  return (
    <>
      <SheetHead title={t.filters} beside={active > 0 && reset} />
      {chips(t.categories, 'selectedCategoryIds', categories)}
      {chips(t.subcategories, 'selectedSubcategoryIds', subcategories)}
      {chips(
        t.sizes,
        'selectedSizes',
        sizes.map((size) => ({ id: size, label: sizeLabel(size) })),
      )}
      <FilterSection title={t.priceRange} isPlain>
        <p className={styles.prices} data-testid="filter-prices">
          <span>{formatWholeRupees(minPrice)}</span>
          <span>{formatWholeRupees(maxPrice)}</span>
        </p>
        <RangeSlider
          min={MIN}
          max={MAX}
          step={STEP}
          value={[minPrice, maxPrice]}
          labels={[t.lowestPrice, t.highestPrice]}
          testId="filter-price"
          // At its end it is no bound: some bottles cost more.
          onChange={([from, to]) =>
            change({ minPrice: from > MIN ? from : undefined, maxPrice: to < MAX ? to : undefined })
          }
        />
      </FilterSection>
      <FilterSection title={t.sortBy} isPlain>
        {BRAND_ORDERS.map((order) => (
          <PickLine
            key={order}
            group="brand-order"
            title={t[order]}
            isPicked={order === sortBy}
            testId={`filter-${order}`}
            onPick={() => choose({ sortBy: order })}
          />
        ))}
      </FilterSection>
      <FilterSection title={t.displayOptions} isPlain>
        <SwitchRow
          label={t.showOnboarded}
          isOn={showOnboarded}
          testId="filter-onboarded"
          onChange={(isOn) => choose({ showOnboarded: isOn })}
        />
      </FilterSection>
      <div className={styles.apply}>
        {active > 0 && <span data-testid="filter-active">{t.activeCount(active)}</span>}
        <CustomButton label={t.applyFilters} minHeight={50} testId="filter-apply" onTap={() => onApply(config)} />
      </div>
    </>
  )
}
