/*
 * Shows chips that filter the catalogue by category, subcategory and size. The chips keep no state
 * of their own: a tap calls a toggle on the shared CatalogueFilters, and the observer draws the
 * sheet again from what that object then holds. As there is no draft to commit, the apply button
 * does no more than close the sheet.
 */
import { observer } from 'mobx-react-lite'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { categoryEmoji } from '#data/stock/brands/catalogue.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import type { CatalogueFilters } from './CatalogueFilters.ts'
import { FilterSection } from './FilterSection.tsx'

/** What is tapped acts at once, on the list behind the sheet. */
export const showQuickFilters = (filters: CatalogueFilters) =>
  showSheet((close) => <QuickFilters filters={filters} onDone={() => close()} />, { heights: [0.7] })

const QuickFilters = observer(function QuickFilters({
  filters,
  onDone,
}: {
  filters: CatalogueFilters
  onDone: () => void
}) {
  const t = useTexts(brandTexts)
  const older = useTexts(olderTexts)
  const { category, subcategory, sizes, subcategories } = filters
  // `clearQuick` is handed over as a bare function, so it must work without its object before the
  // dot, unlike the toggles below, which are called on `filters`. The button reaches the head only
  // while `quickCount` is above 0.
  const clear = (
    <CustomButton kind="text" danger label={older.clearAll} testId="quick-clear" onTap={filters.clearQuick} />
  )
  // Subcategories stand here only while a category is chosen. If that category has none, the
  // mapped array is empty and FilterSection answers null, so no bare heading is left behind.
  return (
    <>
      <SheetHead title={t.filters} beside={filters.quickCount > 0 && clear} />
      <FilterSection title={t.capitalCategories}>
        {filters.categories.map(({ name, count }) => (
          <Chip
            key={name}
            mark={categoryEmoji(name)}
            label={`${name} ${count}`}
            selected={name === category}
            testId={`quick-category-${name}`}
            onTap={() => filters.toggleCategory(name)}
          />
        ))}
      </FilterSection>
      {category && (
        <FilterSection title={t.capitalSubcategories}>
          {subcategories.map((name) => (
            <Chip
              key={name}
              label={name}
              selected={name === subcategory}
              testId={`quick-subcategory-${name}`}
              onTap={() => filters.toggleSubcategory(name)}
            />
          ))}
        </FilterSection>
      )}
      <FilterSection title={t.capitalSizes}>
        {filters.allSizes.map((size) => (
          <Chip
            key={size}
            label={sizeLabel(size)}
            selected={sizes.has(size)}
            testId={`quick-size-${size}`}
            onTap={() => filters.toggleSize(size)}
          />
        ))}
      </FilterSection>
      <PageFoot isPlain>
        <CustomButton label={t.applyFilters} minHeight={50} testId="quick-apply" onTap={onDone} />
      </PageFoot>
    </>
  )
})
