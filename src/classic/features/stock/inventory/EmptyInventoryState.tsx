/*
 * Gives what the inventory shows in place of a list: when the shop has no products, when a search
 * finds nothing, and when a single view is empty. All but the search offer cards that lead to
 * other screens for adding goods. Such a card opens its screen, waits until it closes, and calls
 * onAdded only if the answer was true, so that the owner can load again. Beer is named in the
 * texts, together with its size if there is one; other kinds get general wording.
 */
import { brandImportScreen, customBrandScreen } from '#classic/features/stock/brands/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { sizeRangeOf } from '#data/stock/products/sizeRanges.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import {
  AddShopIcon,
  BeerIcon,
  BulbIcon,
  GlassIcon,
  NothingFoundIcon,
  SparkleIcon,
  StockIcon,
  UploadIcon,
} from '#kit/icons.ts'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BigCard } from './BigCard.tsx'
import styles from './inventory.module.css'
import type { GridInput } from './screens.ts'
import { inventoryTexts } from './texts/index.ts'

const LARGE = { width: 70, height: 70 }

interface Props {
  input: Pick<GridInput, 'kind' | 'size'>
  /**
   * Awaited by the cards, so it may be the promise of a reload.
   */
  onAdded: () => unknown
}

/** Only beer has a name of its own. */
function useName({ kind, size }: Props['input']): string {
  const { beer } = useTexts(olderTexts)
  // Beer with a size gives the word for beer, " · " and the size's label; beer without a size
  // gives the word alone, as filter drops the empty part. Any other kind gives "", which callers
  // take as the sign to use their general text.
  return kind === 'Beer' ? [beer, size && sizeLabel(size)].filter(Boolean).join(' · ') : ''
}

/** What the shop has stands in its register already: from there it becomes the opening stock. */
export function StockSetupCard({ input, onAdded }: Props) {
  const t = useTexts(inventoryTexts)
  // Without a size, be it undefined or "", no range is looked up below. A size that belongs to no
  // range passes undefined as well.
  const { kind, size } = input
  const name = useName(input)
  const setUp = async () => {
    // Of spirits each size has pages of its own, and it is asked which of their columns counts.
    const about =
      kind === 'Beer'
        ? { categoryName: kind }
        : { categoryName: 'Whisky', size: size && sizeRangeOf(kind, size)?.label }
    // Closing the screen without a result ends here, and nothing is loaded again.
    if (await open(aiStockSetupScreen, about)) await onAdded()
  }
  return (
    <BigCard
      icon={<SparkleIcon />}
      title={name ? t.stockSetupFor(name) : t.stockSetup}
      subtitle={t.scanRegister}
      fill="var(--accent)"
      testId="empty-setup"
      onTap={setUp}
    />
  )
}

/** The shop has nothing of that kind. */
export function NoProducts({ input, onAdded }: Props) {
  const t = useTexts(inventoryTexts)
  // Returns the tap handler instead of opening at once, since it is called during rendering. Any
  // screen that needs no input and answers true can be given.
  const addFrom = (door: Door<object, true>) => async () => {
    if (await open(door)) await onAdded()
  }
  return (
    <div className={styles.empty} data-testid="inventory-empty">
      <StateView shape="stepwise" icon={<StockIcon {...LARGE} />} title={t.noProductsYet} text={t.buildInventory} />
      <StockSetupCard input={input} onAdded={onAdded} />
      <BigCard
        icon={<AddShopIcon />}
        title={t.createBrand}
        subtitle={t.createBrandDoes}
        fill="var(--purple)"
        testId="empty-custom"
        onTap={addFrom(customBrandScreen)}
      />
      <BigCard
        icon={<UploadIcon />}
        title={t.bulkImport}
        subtitle={t.bulkImportDoes}
        fill="var(--green-deep)"
        testId="empty-import"
        onTap={addFrom(brandImportScreen)}
      />
      <p className={styles.tip}>
        <BulbIcon width={20} />
        {t.quickActionsTip}
      </p>
    </div>
  )
}

/**
 * Offers nothing to add, unlike its neighbours: the goods may well be there under another word.
 */
export const NoSearchResults = () => {
  const t = useTexts(inventoryTexts)
  return (
    <StateView
      kind="noResults"
      shape="stepwise"
      icon={<NothingFoundIcon {...LARGE} color="var(--warn)" />}
      title={t.noResults}
      text={t.tryOtherWord}
      testId="inventory-nothing-found"
    />
  )
}

/** Nothing of that view is in stock. */
export function CategoryEmptyState({ input, onAdded }: Props) {
  const t = useTexts(inventoryTexts)
  const { kind } = input
  // Empty for all but beer, and so it chooses both the title and the text below.
  const name = useName(input)

  return (
    <div className={styles.empty} data-testid="inventory-view-empty">
      <StateView
        icon={kind === 'Beer' ? <BeerIcon {...LARGE} /> : <GlassIcon {...LARGE} />}
        title={name ? t.noneOf(name) : t.noneInView}
        text={name ? t.onboardBeer : t.addToStart}
      />
      <StockSetupCard input={input} onAdded={onAdded} />
    </div>
  )
}
