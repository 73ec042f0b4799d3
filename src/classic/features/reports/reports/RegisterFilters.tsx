/*
 * Narrows the monthly register by category and size, and shows its sums as chips. RegisterFilters
 * keeps no choice of its own: a pick goes out through onFilter as a whole new filter and comes
 * back as a prop. Both lists are drawn by Filter, in which undefined stands for all.
 */
import { type CSSProperties, useMemo } from 'react'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { MonthlyRegisterReport } from '#data/stock/printed-registers/MonthlyRegister.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BottleIcon, DropDownIcon, FilterOffIcon, GlassIcon, RupeeIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './monthlyRegister.module.css'
import { type Sheet, type SheetFilter, sizesInRegister } from './registerSheet.ts'

interface Props {
  report: MonthlyRegisterReport
  filter: SheetFilter
  onFilter: (filter: SheetFilter) => void
}

export function RegisterFilters({ report, filter, onFilter }: Props) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const kinds = useTexts(goodsKindTexts)
  // Several categories may share a name, which is then listed once, where it first came. The raw
  // name is the value and only its label is translated, so a filter doesn't depend on the
  // language.
  const names = [...new Set(report.categories.map(({ categoryName }) => categoryName))]
  const sizes = useMemo(() => sizesInRegister(report), [report])
  // Compared with undefined and not by truth, so that an empty name would count as a filter too.
  const isFiltered = filter.category !== undefined || filter.size !== undefined
  // Each pick copies the filter and replaces one field, so the other choice survives it.
  return (
    <div className={styles.filters}>
      <Filter
        all={t.allCategories}
        value={filter.category}
        options={names}
        nameOf={(name) => goodsKindName(kinds, name)}
        testId="register-category"
        onPick={(category) => onFilter({ ...filter, category })}
      />
      <Filter
        all={t.allSizes}
        value={filter.size}
        options={sizes}
        nameOf={sizeLabel}
        testId="register-size"
        onPick={(size) => onFilter({ ...filter, size })}
      />
      {isFiltered && (
        <IconButton
          label={older.clearFilters}
          icon={<FilterOffIcon width={24} />}
          testId="register-clear"
          onTap={() => onFilter({ category: undefined, size: undefined })}
        />
      )}
    </div>
  )
}

interface FilterProps {
  /** What stands there for all of them. */
  all: string
  value: string | undefined
  options: readonly string[]
  nameOf?: (option: string) => string
  testId: string
  onPick: (value: string | undefined) => void
}

function Filter({ all, value, options, nameOf = String, testId, onPick }: FilterProps) {
  const ask = async () => {
    // Choices are known by their place, with 0 for all. With options A and B, A is 1 and B is 2,
    // and an answer of 2 reads options[1], B. Two options with the same label thus stay apart.
    const listed = [all, ...options.map(nameOf)].map((label, at) => ({ value: at, label, testId: `${testId}-${at}` }))
    // A value that isn't among the options gives −1 + 1 = 0, which would mark "all" although a
    // filter is set; the −1 marks none instead.
    const selected = value === undefined ? 0 : options.indexOf(value) + 1 || -1
    const at = await choose({ as: 'sheet', title: all, options: listed, selected })
    // Without an answer the filter stays as it was. An answer of 0 passes undefined on, which
    // lifts this filter.
    if (at !== undefined) onPick(at ? options[at - 1] : undefined)
  }
  return (
    <Tap className={styles.filter} aria-haspopup="dialog" testId={testId} onTap={ask}>
      <span>{value === undefined ? all : nameOf(value)}</span>
      <DropDownIcon width={24} />
    </Tap>
  )
}

export function SummaryChips({ sheet: { sums, items } }: { sheet: Sheet }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  // The first entry serves as key and test id. The const assertion keeps each chip a tuple, so
  // that its icon can be used as a component below.
  const chips = [
    ['btl', GlassIcon, 'var(--blue)', t.bottles(sums.totalQty)],
    ['amount', RupeeIcon, 'var(--green)', formatWholeRupees(sums.totalAmount)],
    ['items', BottleIcon, 'var(--purple)', older.items(items)],
  ] as const
  // The colour reaches the style sheet as a custom property, which CSSProperties doesn't know;
  // hence the cast.
  return (
    <div className={styles.chips}>
      {chips.map(([id, Icon, tone, text]) => (
        <span key={id} style={{ '--tone': tone } as CSSProperties} data-testid={`register-${id}`}>
          <Icon width={15} />
          {text}
        </span>
      ))}
    </div>
  )
}
