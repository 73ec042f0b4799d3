/*
 * Shows a searchable and sortable collection of goods, built around one GridState that the search
 * field, toolbar, product area and floating button all share. The screen makes that state, loads
 * it on mount and closes it on unmount; the parts are observers that read it and call its methods,
 * so a tap in the toolbar reaches the products through the state and not through props. LoadView
 * chooses between skeleton, empty, failed and content for the load as a whole. Within the content,
 * Goods chooses once more when nothing is left to show.
 */
import { observer } from 'mobx-react-lite'
import { type FunctionComponent, type SVGProps, useEffect, useRef, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SORTS, type SortOption } from '#data/stock/products/shownProducts.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  ClockIcon,
  CloseIcon,
  FilterIcon,
  GlassIcon,
  GridIcon,
  LanguageIcon,
  MenuIcon,
  MoneyIcon,
  RulerIcon,
  SearchIcon,
  StockIcon,
} from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { ProductGridSkeleton } from '#kit/layout/Skeleton.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { InventoryProductSliver } from './cards/InventoryProductSliver.tsx'
import { CategoryEmptyState, NoProducts, NoSearchResults } from './EmptyInventoryState.tsx'
import { GridState } from './GridState.ts'
import styles from './inventory.module.css'
import { GridActions } from './QuickActions.tsx'
import type { GridInput } from './screens.ts'
import { inventoryTexts } from './texts/index.ts'

/** The shop's products of one kind, and mostly of one size. */
export default observer(function ProductsGridScreen({ close, ...input }: ScreenProps<GridInput>) {
  const t = useTexts(inventoryTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // The function form builds the state on the first render alone. A later input would still reach
  // Toolbar and Goods, but no new GridState is made for it.
  const [state] = useState(() => new GridState(app, input))
  // `search` is the setter for whether the field is open; the words themselves live in the state,
  // as `typed`.
  const [isSearching, search] = useState(false)
  // The scrolling element, shared by PullToRefresh and the product area, which measures its own
  // offset against it.
  const place = useRef<HTMLDivElement>(null)
  // `state` keeps its identity, so this runs on mount and its cleanup on unmount. `close` is
  // handed over as a bare function, as are `load`, `type` and `toggleInStock` further down, so
  // these methods must work without a receiver.
  useEffect(() => {
    void state.load()
    return state.close
  }, [state])
  const top = (
    <SectionScreenHeader
      title={t.inventory}
      subtitle={app.get(ShopSelectionProvider).selectedShop?.name}
      backTestId="grid-back"
      onBack={close}
      actions={
        <IconButton
          label={isSearching ? t.closeSearch : common.search}
          icon={isSearching ? <CloseIcon width={24} /> : <SearchIcon width={24} />}
          testId="grid-search-toggle"
          onTap={() => search(!isSearching)}
        />
      }
    />
  )
  // The search field stands outside LoadView, so a switch to the skeleton or to the failure text
  // doesn't unmount it and take the focus from it. The action button stands outside too and stays
  // within reach when there are no products. The content is a function, so its elements are made
  // when LoadView calls it.
  return (
    <Page ownScroll top={top} testId="inventory-grid">
      {isSearching && <Search state={state} onClose={() => search(false)} />}
      <PullToRefresh place={place} onRefresh={state.load} testId="grid-scroll">
        <LoadView
          of={state}
          skeleton={<ProductGridSkeleton />}
          empty={<NoProducts input={input} onAdded={state.load} />}
          failed={t.productsNotLoaded}
          saysWhy
        >
          {() => (
            <>
              <Toolbar state={state} input={input} />
              <Goods state={state} input={input} place={place} />
            </>
          )}
        </LoadView>
      </PullToRefresh>
      <GridActions state={state} />
    </Page>
  )
})

/** Apart from the page, which each letter would draw anew. */
const Search = observer(function Search({ state, onClose }: { state: GridState; onClose: () => void }) {
  const t = useTexts(inventoryTexts)
  // Empties the text first, because `onClose` unmounts this field and the next opening shows
  // whatever `state.typed` then holds.
  const clear = () => {
    state.clearSearch()
    onClose()
  }
  return (
    <div className={styles.search}>
      <V2SearchField
        hint={t.searchProducts}
        autoFocus
        value={state.typed}
        testId="grid-search"
        onChange={state.type}
        onClear={clear}
      />
    </div>
  )
})

/**
 * `state` is for what changes while the screen is open, `input` for what it was opened with.
 */
interface PartProps {
  state: GridState
  input: GridInput
}

/**
 * The Record type makes a new SortOption fail to compile until it has an icon here. Both
 * directions of one sort share an icon, so the label alone tells them apart.
 */
const SORT_ICONS: Readonly<Record<SortOption, FunctionComponent<SVGProps<SVGSVGElement>>>> = {
  sizeHighToLow: RulerIcon,
  sizeLowToHigh: RulerIcon,
  nameAsc: LanguageIcon,
  nameDesc: LanguageIcon,
  priceLowToHigh: MoneyIcon,
  priceHighToLow: MoneyIcon,
  stockLowToHigh: StockIcon,
  stockHighToLow: StockIcon,
  recentlyAdded: ClockIcon,
  category: GlassIcon,
}

/**
 * `as const` keeps the names as literals, which lets them serve as text keys, test ids and the
 * argument of `state.show`. The buttons follow this order.
 */
const MODES = [
  ['list', MenuIcon],
  ['grid', GridIcon],
] as const

const Toolbar = observer(function Toolbar({ state, input: { kind, size } }: PartProps) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const { haptics } = useApp().platform
  // `value` is undefined as long as nothing is loaded, hence the empty default. Its length is the
  // bold figure beside the view.
  const { value = [], pieces, sort, isInStockOnly, mode } = state
  // Every kind other than 'Beer' gets the word for spirits. A missing or zero size is filtered out
  // together with its separator: kind 'Beer' without a size gives the beer word alone, with a size
  // both joined by the dot.
  const view = [kind === 'Beer' ? older.beer : t.spirits, size && sizeLabel(size)].filter(Boolean).join(' · ')
  const askSort = async () => {
    // The options stand in the key order of SORTS, and each key also names its text and its icon,
    // so a new sort needs all three. `selected` is left out altogether when no sort is set yet.
    const picked = await choose<SortOption>({
      as: 'sheet',
      title: t.sortProducts,
      ...(sort && { selected: sort }),
      options: (Object.keys(SORTS) as SortOption[]).map((value) => {
        const Icon = SORT_ICONS[value]
        return { value, label: t[value], icon: <Icon />, testId: `grid-sort-${value}` }
      }),
    })
    // A sheet closed without a choice leaves the sort as it was.
    if (picked) state.sortBy(picked)
  }
  return (
    <div className={styles.toolbar}>
      <p className={styles.view} data-testid="grid-view">
        <span>{view}</span>
        <b>{value.length}</b>
      </p>
      <Tag
        shape="pill"
        icon={<StockIcon />}
        label={t.pieces(pieces)}
        ink="var(--indigo)"
        fill="var(--accent-wash)"
        testId="grid-pieces"
      />
      <div className={styles.tools}>
        <Chip
          look="outlined"
          mark={<FilterIcon />}
          label={t.sort}
          selected={false}
          testId="grid-sort"
          onTap={askSort}
        />
        <Chip
          look="outlined"
          mark={<StockIcon />}
          label={common.stock}
          selected={isInStockOnly}
          testId="grid-in-stock"
          onTap={state.toggleInStock}
        />
        <fieldset className={styles.modes} aria-label={older.view}>
          {MODES.map(([value, Icon]) => (
            <Tap
              key={value}
              data-reach
              aria-label={t[value]}
              aria-pressed={value === mode}
              testId={`grid-mode-${value}`}
              onTap={() => {
                // A tap on the mode already shown ends here, so it neither vibrates nor touches
                // the state.
                if (value === mode) return
                haptics.selection()
                state.show(value)
              }}
            >
              <Icon width={20} />
            </Tap>
          ))}
        </fieldset>
      </div>
    </div>
  )
})

/**
 * `current` is readonly: the parts may read the scrolling element, but only the screen's own ref
 * is filled.
 */
interface GoodsProps extends PartProps {
  place: { readonly current: HTMLDivElement | null }
}

/**
 * The order of the cases matters. Products that can be shown come first, so a partial or failed
 * load still shows what has arrived. An empty result during a partial load isn't final, as a later
 * part may hold a match.
 */
const Goods = observer(function Goods({ state, input, place }: GoodsProps) {
  if (state.shown.products.length > 0)
    return <InventoryProductSliver state={state} selection={input.selection} place={place} />
  // After a failure nobody knows what the rest holds; the note above says so, and tries again.
  if (state.isPartial) return state.hasFailed ? null : <ProductGridSkeleton />
  // Everything is loaded by now, so the emptiness is final. `state.search` decides which message
  // fits, not `state.typed`, which belongs to the field.
  return state.search === '' ? <CategoryEmptyState input={input} onAdded={state.load} /> : <NoSearchResults />
})
