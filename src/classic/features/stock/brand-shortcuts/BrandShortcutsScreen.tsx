/*
 * Shows the short texts that stand for brand names, those of one shop and those of the whole
 * tenant, and lets the user search, add, change and remove them. BrandShortcuts loads the shops
 * first and mounts OfShops only when they are there, because the first shop is chosen in a state
 * initialiser that runs once. OfShops loads that shop's list, filters it by tab and query while
 * rendering and hands the result to Shortcuts. After a change the list is loaded again instead of
 * being patched in place.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { askNewShortcut } from '#classic/kit/pick/askNewShortcut.tsx'
import { showProductPickerSheet } from '#classic/kit/pick/ProductPickerSheet.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { isFound } from '#core/text/isFound.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ShopService } from '#data/people/shops/ShopService.ts'
import type { BrandAlias, BrandAliasListResult } from '#data/stock/brands/BrandAlias.ts'
import { BrandAliasService } from '#data/stock/brands/BrandAliasService.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { editShortcut, removeShortcut } from './changeShortcut.tsx'
import { ShortcutRow } from './ShortcutRow.tsx'
import styles from './shortcuts.module.css'
import { shortcutTexts } from './texts/index.ts'

/**
 * The order here is the order of the tabs on screen. `as const` keeps the values literal, so Tab
 * becomes 'all' | 'shop' | 'tenant' and a value without a label in OfShops fails the type check.
 */
const TABS = [
  { value: 'all', testId: 'shortcuts-all' },
  { value: 'shop', testId: 'shortcuts-shop' },
  { value: 'tenant', testId: 'shortcuts-tenant' },
] as const
type Tab = (typeof TABS)[number]['value']

const BrandShortcuts = observer(function BrandShortcuts({ close }: ScreenProps<object>) {
  const t = useTexts(shortcutTexts)
  const common = useTexts(commonTexts)
  const shops = useLoad((app) => new Load(app, (kept) => kept.get(ShopService).getShops()), [])
  const top = <CustomAppBar title={t.brandShortcuts} onBack={close} />
  // An empty array is truthy, so somebody without shops gets OfShops too, with no shop chosen. The
  // LoadView below is for the time before a value is there, which is why its child draws nothing.
  if (shops.value) return <OfShops shops={shops.value} top={top} />
  return (
    <Page top={top}>
      <LoadView of={shops} saysWhy retry={common.retry}>
        {() => null}
      </LoadView>
    </Page>
  )
})

export default BrandShortcuts

const OfShops = observer(function OfShops({ shops, top }: { shops: readonly Shop[]; top: ReactNode }) {
  const t = useTexts(shortcutTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Starts with the shop selected in ShopSelectionProvider if it is among those loaded, else with
  // the first: with A and B loaded and C selected, that is A. Without shops it is undefined. A
  // choice made here stays on this screen, as nothing is written back to the provider.
  const [chosen, choose] = useState(() => {
    const { selectedShop } = app.get(ShopSelectionProvider)
    return shops.find(({ id }) => id === selectedShop?.id) ?? shops[0]
  })
  const [query, search] = useState('')
  const [tab, show] = useState<Tab>('all')
  const shopId = chosen?.id
  // Depends on shopId, so that choosing another shop loads the list of that shop.
  const list = useLoad(
    (app) => new Load(app, (kept) => kept.get(BrandAliasService).fetchBrandAliases(shopId)),
    [shopId],
  )
  // The ids of the whole list, not just of the tab or search on show. They go along to the add and
  // edit dialogs, and are empty until a list has loaded.
  const known = list.value ? idsOf(list.value) : []
  // A picker closed without a choice leaves the shop as it was.
  const pickShop = async () => choose((await showShopPicker({ shops, currentId: shopId })) ?? chosen)
  const add = async () => {
    const picked = await showProductPickerSheet({ shopId })
    if (!picked) return
    const product = { id: picked.id, name: productDisplayName(picked), detail: sizeLabel(picked.size) }
    if (await askNewShortcut(app, { product, shop: chosen, known })) SnackbarHelper.showSuccess(t.added)
    // Whoever left it in doubt is told to look in the list.
    await list.load()
  }
  const tabs = { all: common.all, shop: t.shopSpecific, tenant: t.tenantWide }
  const foot = (
    <PageFoot>
      <p className={styles.note}>{t.masterCatalog}</p>
      <CustomButton icon={<AddIcon />} label={t.addShortcut} testId="shortcuts-add" onTap={add} />
    </PageFoot>
  )
  return (
    <Page pad="16px" top={top} bottom={foot} onRefresh={list.load}>
      <div className={shared.stack12}>
        {shops.length > 1 && (
          <PickField
            label={common.shop}
            hint={common.shop}
            value={chosen?.name}
            testId="shortcuts-of-shop"
            onTap={pickShop}
          />
        )}
        <V2SearchField hint={t.searchShortcuts} value={query} onChange={search} testId="shortcuts-search" />
        <Tabs
          items={TABS.map((one) => ({ ...one, label: tabs[one.value] }))}
          value={tab}
          onPick={show}
          label={t.brandShortcuts}
        />
        <LoadView of={list} failed={t.notLoaded} saysWhy retry={common.retry}>
          {(all) => (
            <Shortcuts
              shown={shownOf(all, tab).filter((one) => isMeant(one, query))}
              known={known}
              empty={query.trim() ? t.noneFound : emptyText(t, tab, chosen)}
              onChange={list.load}
            />
          )}
        </LoadView>
      </div>
    </Page>
  )
})

/**
 * Both parts go in, since a new shortcut may stand beside either.
 */
const idsOf = ({ shopAliases, tenantAliases }: BrandAliasListResult) =>
  [...shopAliases, ...tenantAliases].map(({ id }) => id)

/**
 * 'all' puts the shop's own before the tenant's. The other tabs give back the loaded array itself,
 * not a copy, so a caller must not sort or change it in place.
 */
function shownOf({ shopAliases, tenantAliases }: BrandAliasListResult, tab: Tab): readonly BrandAlias[] {
  if (tab === 'all') return [...shopAliases, ...tenantAliases]
  return tab === 'shop' ? shopAliases : tenantAliases
}

/**
 * Either side of the arrow will do: the short text or the brand's full name.
 */
const isMeant = ({ aliasName, canonicalBrandName }: BrandAlias, query: string) =>
  isFound(query, aliasName) || isFound(query, canonicalBrandName)

/**
 * Used only while the search is blank; otherwise OfShops says that nothing was found. The call to
 * pick a shop appears only on the shop tab and only with no shop chosen.
 */
function emptyText(t: TextsOf<typeof shortcutTexts>, tab: Tab, shop: Shop | undefined): string {
  if (tab === 'all') return t.noneYet
  if (tab === 'tenant') return t.noneForAll
  return shop ? t.noneForShop : t.pickShop
}

/**
 * `shown` has been through the tab and the search, while `known` still has the ids of those they
 * hide.
 */
interface ListProps {
  shown: readonly BrandAlias[]
  known: readonly string[]
  empty: string
  onChange: () => Promise<unknown>
}

function Shortcuts({ shown, known, empty, onChange }: ListProps) {
  const app = useApp()
  // Loads again only if the dialog says that the list may have changed; one closed without trying
  // to save leaves it alone.
  const edit = async (alias: BrandAlias) => {
    if (await editShortcut(app, { alias, known })) await onChange()
  }
  // A long press comes straight here. The remove button in the edit dialog leads to the same
  // question.
  const remove = async (alias: BrandAlias) => {
    if (await removeShortcut(app, alias)) await onChange()
  }
  // Empty here may just mean that the tab or the search hides everything, so the words come from
  // OfShops, which knows both.
  if (shown.length === 0) return <StateView text={empty} />
  return (
    <ul>
      {shown.map((alias) => (
        <li key={alias.id}>
          <ShortcutRow alias={alias} onTap={() => edit(alias)} onHold={() => void remove(alias)} />
        </li>
      ))}
    </ul>
  )
}
