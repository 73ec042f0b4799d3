/*
 * Lets someone pick a product that a sale lacks and say how many bottles of it were sold. The
 * candidates come from the opener and are narrowed by the search field. A tap on one in stock
 * opens a second sheet for the quantity, and its answer closes the first one with both the product
 * and the number. Nothing is written to the sale here.
 */
import { useDeferredValue, useState } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { isFound } from '#core/text/isFound.ts'
import { sizeInName, sizeLabel, withoutSize } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { FilterIcon, NothingFoundIcon, PlusIcon, StockIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './sheets.module.css'
import { saleReviewTexts } from './texts/index.ts'

/** A product that the sale doesn't have yet. */
interface MissingCandidate {
  /**
   * Serves as the React key of the row and as part of its test id, so a product should stand in
   * the list only once.
   */
  readonly productId: string
  readonly brandName: string
  readonly displayName?: string | undefined
  readonly displayEmphasisStart?: number | undefined
  readonly displayEmphasisLength?: number | undefined
  /** In rupees. */
  readonly mrp: number
  /** Bottles in hand. */
  readonly openingStock: number
}

/**
 * The two labels only describe what the candidates have in common. They don't filter: the list is
 * shown in the order and extent in which it is given.
 */
export interface AddItemInput {
  readonly candidates: readonly MissingCandidate[]
  /** "Beer" or "Whisky" */
  readonly categoryLabel: string
  /**
   * May be empty, like the category; an empty label is left out of the tag.
   */
  readonly sizeLabel: string
}

/**
 * What the sheet closes with. The quantity is always above zero, since both the button and `add`
 * hold back anything else.
 */
export interface AddedMissingItem {
  readonly item: MissingCandidate
  readonly quantity: number
}

/**
 * The search is the only state here. It outlives the quantity sheet, so someone who goes back from
 * there finds the same list again.
 */
export default function AddItemSheet({ close, ...props }: ScreenProps<AddItemInput, AddedMissingItem>) {
  const t = useTexts(saleReviewTexts)
  // Within this component `sizeLabel` is the text from the props and hides the imported function
  // of that name, which `CandidateRow` uses.
  const { candidates, categoryLabel, sizeLabel } = props
  const [search, setSearch] = useState('')
  // The letter that was typed shows first.
  const query = useDeferredValue(search)
  // Filters by the deferred text, so the rows and the count may lag a moment behind the field
  // while a long list is drawn. Both names are searched, as the row may show either of them.
  const found = candidates.filter(({ brandName, displayName }) => isFound(query, brandName, displayName))
  // Joins only the labels that aren't empty: 'Beer' and '650 ml' give 'Beer · 650 ml', and 'Beer'
  // alone gives 'Beer' without a stray dot. With neither, there is no tag.
  const scope = [categoryLabel, sizeLabel].filter(Boolean).join(' · ')
  // Waits for the quantity sheet before closing this one, because the result needs both parts.
  const add = async (item: MissingCandidate) => {
    const quantity = await showSheet<number>((done) => <Quantity item={item} onAdd={done} />)
    // Without a number there is nothing to add, so this sheet stays open for another choice.
    if (quantity) close({ item, quantity })
  }
  return (
    <>
      <SheetHead title={t.addMissing}>
        <SearchField hint={t.searchByBrand} value={search} testId="add-item-search" onChange={setSearch} />
      </SheetHead>
      <div className={styles.count}>
        <span className={shared.soft13} role="status">
          {t.productsAvailable(found.length)}
        </span>
        {scope && <Tag ink="var(--indigo)" label={scope} icon={<FilterIcon />} />}
      </div>
      {found.length === 0 && <StateView icon={<NothingFoundIcon width={48} />} text={t.noProductsMatch} />}
      {found.map((item) => (
        <CandidateRow key={item.productId} item={item} onTap={() => add(item)} />
      ))}
    </>
  )
}

/**
 * A product out of stock stays visible, but without a tap handler and without the plus sign.
 */
function CandidateRow({ item, onTap }: { item: MissingCandidate; onTap: () => unknown }) {
  const { brandName, displayName, displayEmphasisStart, displayEmphasisLength, openingStock } = item
  const t = useTexts(olderTexts)
  // At least one bottle is needed. This also keeps the stepper's range valid, as it runs from 1 to
  // the opening stock.
  const isThere = openingStock >= 1
  return (
    <Tap className={styles.candidate} testId={`add-item-${item.productId}`} onTap={isThere ? onTap : undefined}>
      <span className={styles.words}>
        <DisplayNameText
          text={displayName || withoutSize(brandName)}
          boldStart={displayEmphasisStart}
          boldLength={displayEmphasisLength}
          maxLines={2}
        />
        <span className={styles.stock} data-none={!isThere || undefined}>
          <StockIcon width={14} />
          {isThere ? t.stockOf(`${openingStock}`) : t.outOfStock}
          <span className={shared.soft13}>
            {[formatExactRupees(item.mrp), sizeLabel(sizeInName(brandName))].filter(Boolean).join(' · ')}
          </span>
        </span>
      </span>
      {isThere && <PlusIcon className={styles.plus} width={24} />}
    </Tap>
  )
}

/**
 * Content of the second sheet. `onAdd` is the function that ends it with the number chosen.
 */
function Quantity({ item, onAdd }: { item: MissingCandidate; onAdd: (quantity: number) => void }) {
  const t = useTexts(saleReviewTexts)
  const older = useTexts(olderTexts)
  // Kept as text, not as a number, so that the field can be empty for a moment while someone
  // retypes it.
  const [typed, setTyped] = useState('1')
  // An empty field gives 0 and text that isn't a number gives NaN. Neither is above 0, so the add
  // button then does nothing.
  const quantity = Number(typed)
  return (
    <div className={shared.stack14}>
      <SheetHead title={withoutSize(item.brandName)} />
      <p className={shared.soft13}>{t.stockAndMrp(item.openingStock, formatExactRupees(item.mrp))}</p>
      <div className={styles.quantity}>
        <span>{older.quantity}</span>
        <NumberStepper
          label={older.quantity}
          value={quantity}
          min={1}
          max={item.openingStock}
          typed={typed}
          testId="add-item-quantity"
          onType={setTyped}
          onChange={(value) => setTyped(`${value}`)}
        />
      </div>
      <CustomButton label={t.addItem} testId="add-item-add" onTap={() => quantity > 0 && onAdd(quantity)} />
    </div>
  )
}
