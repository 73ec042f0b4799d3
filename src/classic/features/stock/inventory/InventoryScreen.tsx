/*
 * Leads from the choice between spirits and beer to the grid of products. Beer opens its grid at
 * once, while spirits first get a page of sizes, each of which opens a grid of its own. The chosen
 * kind decides which page is drawn, and it is remembered, so the screen can open on the sizes
 * directly. One set of ticked products lives in the outer component and is handed to the grids.
 * Without a selected shop there is only a request to choose one.
 */
import { type ObservableSet, observable } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { brandOnboardingScreen } from '#classic/features/stock/brands/screens.ts'
import { KindPicture } from '#classic/kit/goods/KindPicture.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { readRole } from '#core/access/roles.ts'
import { Load } from '#core/async/Load.ts'
import { ScreenFilterMemory } from '#core/preferences/ScreenFilterMemory.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { sizesOfKind } from '#data/stock/products/goodsOfKind.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BigCard } from './BigCard.tsx'
import { StockSetupCard } from './EmptyInventoryState.tsx'
import styles from './inventory.module.css'
import { productsGridScreen } from './screens.ts'
import { inventoryTexts } from './texts/index.ts'

/**
 * Beer has no title here because its word comes from the older texts. `as const` keeps the other
 * titles and the subtitles as exact keys, so that they can index the texts.
 */
const TILES = [
  { kind: 'English', title: 'spirits', subtitle: 'spiritsAre' },
  { kind: 'Beer', title: undefined, subtitle: 'beersAre' },
] as const

export default observer(function InventoryScreen({ close }: ScreenProps<object>) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const sales = useTexts(salesTexts)
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // `void` drops the promise, as React would take a returned value for the cleanup of the effect.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const memory = app.get(ScreenFilterMemory)
  // The initialiser runs only on mount; from then on the state leads, and `show` keeps the memory
  // in step with it.
  const [kind, setKind] = useState(() => memory.forScreen('inventory').get('selectedCategory') as SaleKind | undefined)
  // undefined takes the choice back and leads to the landing page.
  const show = (next: SaleKind | undefined) => setKind(memory.remember('inventory', 'selectedCategory', next))
  // Exists only while a kind is chosen. The same function serves useBack and the header of the
  // sizes page, so both return to the landing page instead of closing the screen.
  const back = kind && (() => show(undefined))
  useBack(back)
  // Made once per mount, so that ticks set in the grid of one size are still there when another is
  // opened.
  const [selection] = useState(() => observable.set<string>())
  const shopId = selectedShop?.id
  // The hooks above have to stay above this return: React needs the same ones at each rendering,
  // with or without a shop.
  if (!shopId)
    return (
      <Page top={<SectionScreenHeader title={t.inventory} onBack={close} />}>
        <StateView icon={<ShopIcon />} title={sales.selectShop} text={sales.selectShopExplained} />
      </Page>
    )
  // The key mounts a new page for another shop, so nothing of the former one stays on it.
  if (back) return <Sizes key={shopId} shopId={shopId} kind={kind} selection={selection} onBack={back} />
  // Beer leaves `kind` as it is, so closing its grid leads back to the landing page. Any other
  // kind is remembered and brings up its sizes.
  const tap = (picked: SaleKind) => {
    app.platform.haptics.medium()
    return picked === 'Beer' ? openGrid(shopId, picked, selection, app.get(AuthProvider)) : show(picked)
  }
  return (
    <Page
      pad="16px"
      top={
        <SectionScreenHeader
          title={t.inventory}
          subtitle={selectedShop?.name}
          backTestId="inventory-back"
          onBack={close}
        />
      }
    >
      <div className={styles.landing}>
        {TILES.map(({ kind, title, subtitle }) => (
          <Card key={kind} pad={0} testId={`inventory-${kind}`} onTap={() => tap(kind)}>
            <KindPicture kind={kind} />
            <span className={styles.tile}>
              <b>{title ? t[title] : older.beer}</b>
              <small>{t[subtitle]}</small>
            </span>
          </Card>
        ))}
        <Banner onAdded={() => {}} />
      </div>
    </Page>
  )
})

/** Salesmen tick nothing: their tap opens a product. */
const openGrid = (
  shopId: string,
  kind: SaleKind,
  selection: ObservableSet<string>,
  { user }: AuthProvider,
  size?: string,
) =>
  open(productsGridScreen, {
    shopId,
    kind,
    size,
    selection: readRole(user?.role) === 'salesman' ? undefined : selection,
  })

interface SizesProps {
  shopId: string
  kind: SaleKind
  selection: ObservableSet<string>
  onBack: () => void
}

/**
 * The page of sizes for one kind in one shop. A single Load feeds the list, and pulling to
 * refresh, the setup card and the banner all run it again. A size that counts 0 products keeps its
 * row but isn't marked as done.
 */
const Sizes = observer(function Sizes({ shopId, kind, selection, onBack }: SizesProps) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  // Another shop or kind gets a Load of its own, so the sizes of one can't appear under the other.
  const sizes = useLoad((app) => new Load(app, () => sizesOfKind(app, shopId, kind)), [shopId, kind])
  // Every kind but beer goes by the older texts' word for whisky, in the tag as well as in the
  // rows.
  const name = kind === 'Beer' ? older.beer : older.whisky
  // The size is handed on untouched, "" included: for the grid that means goods without a size,
  // while undefined would mean all sizes.
  const show = async (size: string) => {
    app.platform.haptics.medium()
    // Resolves only when the grid is closed, so the sizes are counted again after the visit and
    // not during it.
    await openGrid(shopId, kind, selection, app.get(AuthProvider), size)
    // What was merged or added there counts here.
    await sizes.load()
  }
  // The setup card gets the kind alone, as there is no size yet to name.
  const empty = (
    <>
      <StateView icon={<BottleIcon width={48} />} title={t.noneWithStock} text={t.sizesAppearHere} />
      <StockSetupCard input={{ kind }} onAdded={sizes.load} />
    </>
  )
  return (
    <Page
      pad="16px"
      top={
        <SectionScreenHeader
          title={t.typeOfCapacity}
          subtitle={app.get(ShopSelectionProvider).selectedShop?.name}
          backTestId="inventory-back"
          onBack={onBack}
          actions={<Tag label={name} ink="#fff" fill="var(--green-deep)" />}
        />
      }
      onRefresh={sizes.load}
    >
      <div className={styles.landing} data-testid="inventory-sizes">
        <div className={styles.strip}>
          <KindPicture kind={kind} />
        </div>
        <LoadView of={sizes} empty={empty} failed={t.sizesNotLoaded} saysWhy>
          {(all) => (
            <div className={shared.stack8}>
              {all.map(({ size, productCount }) => (
                <SizeRangeRow
                  key={size}
                  icon={kind === 'Beer' ? <BeerIcon /> : <BottleIcon />}
                  title={`${sizeLabel(size) || t.noSize} ${name}`}
                  done={productCount > 0}
                  status={older.products(productCount)}
                  statusChecked={productCount > 0}
                  chip={older.view}
                  testId={`inventory-size-${size}`}
                  onTap={() => show(size)}
                />
              ))}
            </div>
          )}
        </LoadView>
        <Banner onAdded={sizes.load} />
      </div>
    </Page>
  )
})

/**
 * Stands at the end of both pages. On the landing page onAdded does nothing, since no counts are
 * shown there; on the sizes page it loads them again.
 */
function Banner({ onAdded }: { onAdded: () => unknown }) {
  const { brandOnboarding } = useTexts(olderTexts)
  const add = async () => {
    // The answer isn't looked at: onAdded runs after each visit, also when no brand was added.
    await open(brandOnboardingScreen)
    await onAdded()
  }
  return (
    <BigCard icon={<ShopIcon />} title={brandOnboarding} fill="var(--indigo)" testId="inventory-brands" onTap={add} />
  )
}
