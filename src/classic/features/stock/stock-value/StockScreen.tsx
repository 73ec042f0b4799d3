/*
 * Shows what the stock of the selected shop is worth and lists it by brand, with a search and a
 * filter for goods that are low or out. The shop's id drives one load, whose result feeds both the
 * header and the list. News of changed stock and a pull on the page run that same load again. The
 * scrolling box is shared too: PullToRefresh gets its ref, and the list measures its own place
 * inside it.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { BvHeader, BvHeaderStat } from '#classic/kit/layout/BvHeader.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { Load } from '#core/async/Load.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { registerScreen } from '#features/stock/register/screens.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BvSearchField } from '#kit/controls/SearchField.tsx'
import { BvSizeChip } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { MailIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { BvKhali } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { readShopStock, type ShopStock } from './readShopStock.ts'
import type { StockInput } from './screens.ts'
import { type BrandStock, type StockHaal, shownBrands, USUAL_LEVEL } from './stockByBrand.ts'
import styles from './stockValue.module.css'
import { stockValueTexts } from './texts/index.ts'

const mailbox = <MailIcon width={40} />

export default observer(function StockScreen({ onPurchase, close }: ScreenProps<StockInput>) {
  const t = useTexts(stockValueTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Both functions are taken off the provider and called without it, so they have to work without
  // `this`.
  const { selectedShop, ensureLoaded, loadShops } = app.get(ShopSelectionProvider)
  // `void` keeps the promise from being returned, as React would take a returned value for a
  // cleanup function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const shopId = selectedShop?.id
  // Another shop is another load: its name never stands above these figures.
  const stock = useLoad(
    (app) => new Load(app, async (kept) => (shopId ? readShopStock(kept, shopId) : undefined)),
    [shopId],
  )
  // Old figures below "saved" would have the purchase entered again.
  useEffect(() => app.get(StockTaazgi).onNews(stock.load), [app, stock])
  // The box that scrolls, needed by the pull gesture and by the virtual list.
  const place = useRef<HTMLDivElement>(null)
  const { value, isLoading, hasFailed } = stock
  // A load that has neither started nor failed counts as coming, so the header doesn't say for a
  // moment that nothing came. A retry after a failure counts too while it is loading. With no shop
  // selected nothing is awaited, and worthOf decides the text.
  const isComing = shopId !== undefined && !value && (isLoading || !hasFailed)
  const label = t.worthOf(selectedShop?.name ?? '')
  // The empty value is only a default: the spread behind it puts in either the dots or what
  // worthOf returns.
  const top = (
    <BvHeader
      back={common.back}
      title={common.stock}
      onBack={close}
      stat={<BvHeaderStat label={label} value="" {...(isComing ? { instead: '…' } : worthOf(t, value))} />}
    />
  )
  const bottom = (
    <PageFoot isPlain>
      <BvButton label={t.enterPurchase} testId="stock-purchase" onTap={onPurchase} />
    </PageFoot>
  )
  return (
    <Page look="bv" ownScroll top={top} bottom={bottom} testId="stock-value">
      <PullToRefresh place={place} onRefresh={stock.load}>
        <div style={{ padding: '12px 14px' }}>
          {selectedShop ? (
            <LoadView
              of={stock}
              skeleton={<BvKankaal rows={4} />}
              failed={t.notLoaded}
              saysWhy
              icon={mailbox}
              retry={older.tryAnew}
            >
              {(sum) => <Brands key={selectedShop.id} sum={sum} place={place} shop={selectedShop} />}
            </LoadView>
          ) : (
            <BvKhali icon={mailbox} message={t.noShop} action={{ label: older.tryAnew, onTap: loadShops }} />
          )}
        </div>
      </PullToRefresh>
    </Page>
  )
})

/** What the header says of the money. */
function worthOf(t: TextsOf<typeof stockValueTexts>, sum: ShopStock | undefined) {
  // The order of these checks matters, as each assumes the ones before it did not apply. A shop
  // without brands says so even when its stock is missing too. The price check compares with
  // undefined, so a worth of 0 is still shown as a sum.
  if (!sum) return { instead: t.notCome }
  if (sum.brands.length === 0) return { instead: t.noGoods }
  if (!sum.hasStock) return { instead: t.notCome, line: t.noStockAnswer }
  if (sum.value === undefined) return { instead: t.noPrices, line: t.noPricesOnServer }
  // The basis doubles as the key of its text, so a new kind of basis needs a text of the same
  // name. With "none" the line stays empty.
  return { value: formatExactRupees(sum.value), line: sum.basis === 'none' ? '' : t[sum.basis] }
}

/** A card with one row of sizes is so high. */
const CARD_PX = 96

interface BrandsProps {
  sum: ShopStock
  /**
   * The scrolling box of the whole page, not of the list alone.
   */
  place: { readonly current: HTMLDivElement | null }
  shop: { readonly id: string; readonly name: string }
}

/**
 * The caller keys this by shop id, so another shop starts with an empty search, no filter and a
 * fresh measurement.
 */
function Brands({ sum, place, shop }: BrandsProps) {
  const t = useTexts(stockValueTexts)
  // Undefined means no filter, so brands of every level are listed.
  const [haal, show] = useState<StockHaal>()
  const [typed, type] = useState('')
  // The letter that was typed shows first.
  const search = useDeferredValue(typed)
  // Filters by the deferred text, so with many brands the list may trail the search field by a
  // moment while typing stays quick.
  const shown = shownBrands(sum.brands, haal, search)
  const list = useRef<HTMLDivElement>(null)
  // How far the list begins below the top of the scrolled content. The virtual list needs it to
  // tell which cards are in view.
  const [above, setAbove] = useState(0)
  useLayoutEffect(() => {
    // Without brands the list is not drawn and its ref is null, so there is nothing to measure.
    if (!place.current || !list.current) return
    const [top, start] = [place.current, list.current].map((box) => box.getBoundingClientRect().top)
    // Adding scrollTop makes the distance independent of how far the page is scrolled. A list at
    // 420 in a box at 120 that is scrolled by 50 gives 350.
    setAbove(Math.round(start! - top! + place.current.scrollTop))
  }, [place])
  // Comes after all the hooks, whose order must stay the same whether there are brands or not. A
  // shop without goods is offered the register screen instead of a search over nothing.
  if (sum.brands.length === 0) {
    return (
      <>
        <BvKhali icon={mailbox} message={t.noneInShop} />
        <BvButton
          label={t.setUpByAi}
          sub={t.fromPages}
          testId="stock-ai-setup"
          onTap={() => open(registerScreen, { shop })}
        />
      </>
    )
  }
  // A tile works as a switch: tapping "low" twice returns to all brands, and tapping "out" while
  // "low" is on moves the filter over. Its number comes from the whole sum, so neither search nor
  // filter changes it.
  const tile = (of: 'low' | 'out', label: string) => (
    <Tap
      className={styles.tile}
      data-haal={of}
      aria-pressed={haal === of}
      testId={`stock-${of}`}
      onTap={() => show(haal === of ? undefined : of)}
    >
      {sum[of]} <small>{label}</small>
    </Tap>
  )
  // CARD_PX is only the starting estimate for a card's height, since brands with more rows of
  // sizes are taller and the list measures them once drawn.
  return (
    <div className={shared.stack10}>
      <div className={styles.tiles}>
        {tile('low', t.low)}
        {tile('out', t.out)}
      </div>
      <p className={shared.soft12}>{t.lowMeans(USUAL_LEVEL)}</p>
      <BvSearchField hint={t.findBrand} value={typed} testId="stock-search" onChange={type} />
      <div ref={list}>
        <Virtualizer scrollRef={place} startMargin={above} itemSize={CARD_PX} data={shown}>
          {(brand) => <BrandCard key={brand.key} brand={brand} />}
        </Virtualizer>
      </div>
      {shown.length === 0 && <BvKhali icon={mailbox} message={t.nothingFound} />}
    </div>
  )
}

/**
 * A dash stands for a worth of 0 or less and for an empty size. Only "low" and "out" colour a
 * chip, so any other level looks plain.
 */
const BrandCard = ({ brand: { key, boldStart, boldLength, value, sizes } }: { brand: BrandStock }) => (
  <div className={styles.brand} data-testid={`stock-brand-${key}`}>
    <BvCard>
      <div className={styles.head}>
        <BvBrandName name={key} boldStart={boldStart} boldLength={boldLength} fontSize={14} />
        <span>{value > 0 ? formatExactRupees(value) : '—'}</span>
      </div>
      <div className={shared.chips6}>
        {sizes.map(({ size, quantity, haal }) => (
          <BvSizeChip
            key={size}
            size={size || '—'}
            figure={String(quantity)}
            warn={haal === 'low'}
            error={haal === 'out'}
          />
        ))}
      </div>
    </BvCard>
  </div>
)
