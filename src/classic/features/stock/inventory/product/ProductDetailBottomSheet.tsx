/*
 * Shows one product in a sheet with two tabs, its details and the adjusting of its stock. The
 * product is looked up in ProductProvider on each render and put back into the row, so both tabs
 * work with the latest data. One LabelPhotos object is made here and shared by the thumbnail in
 * the head, the viewer and the photo section, so a new photo appears in all of them. The stock tab
 * exists only for those who may manage products.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AdjustStockTab } from '#classic/features/stock/stock-changes/screens.ts'
import { StockTag } from '#classic/kit/goods/StockTag.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { LabelPhotos } from '#data/stock/products/LabelPhotos.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, InfoIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { photoOf } from '../cards/ProductPhoto.tsx'
import { ProductThumb } from '../cards/ProductThumb.tsx'
import type { ProductDetailInput } from '../screens.ts'
import { inventoryTexts } from '../texts/index.ts'
import { openLabels } from './openLabels.ts'
import { ProductDetails } from './ProductDetails.tsx'
import styles from './product.module.css'

/**
 * The labels are keys of the texts and are translated in the component. The details must stay
 * first, because users without the permission get only the first entry.
 */
const TABS = [
  { value: 'details', label: 'details', icon: <InfoIcon />, testId: 'product-tab-details' },
  { value: 'stock', label: 'adjustStock', icon: <AddIcon />, testId: 'product-tab-stock' },
] as const

/**
 * Kept outside the component so that the same object is passed on every render.
 */
const BOLD = { fontSize: 'var(--text-15-5)', fontWeight: 800 }

export default observer(function ProductDetailBottomSheet({ close, ...input }: ScreenProps<ProductDetailInput>) {
  const t = useTexts(inventoryTexts)
  const older = useTexts(olderTexts)
  const { initialTab, onChanged } = input
  const app = useApp()
  // A new price was saved here, perhaps.
  const product = app.get(ProductProvider).products.find(({ id }) => id === input.row.product.id) ?? input.row.product
  // The other fields of the row, such as its stock, still come from the input; only the product is
  // replaced.
  const row = { ...input.row, product }
  const mayManage = app.get(AuthProvider).may('manageProducts')
  // Any initialTab that is set opens the stock tab; its value is not compared. It counts only at
  // the start, after that the user's pick decides.
  const [picked, pick] = useState<'details' | 'stock'>(initialTab ? 'stock' : 'details')
  // Overrides the pick, so a user without the permission lands on the details even when the sheet
  // was opened for the stock.
  const tab = mayManage ? picked : 'details'
  const tabs = TABS.map((one) => ({ ...one, label: t[one.label] }))
  const name = productDisplayName(product)
  // Made once, from the product as it was on opening, with the display name in place of its own.
  // Making it anew on each render would lose photos being sent and readings not yet decided on.
  const [labels] = useState(() => new LabelPhotos(app, { ...product, name }))
  const { front, back } = labels
  // The same figure feeds the tag in the head and the stock tab, so the two cannot disagree.
  const bottles = effectiveStock(row)
  // After a booking the sheet closes first and the opener refreshes behind it; returning the
  // result of onChanged lets the stock tab wait for it.
  const booked = () => {
    close()
    return onChanged?.()
  }
  return (
    <>
      <SheetHead
        titleTestId="product-title"
        title={
          <span className={styles.head}>
            <Tap
              aria-label={t.photosOfLabels}
              testId="product-thumb"
              onTap={front.url || back.url ? () => openLabels(app, labels, 'front') : undefined}
            >
              <ProductThumb
                url={front.url || back.url || photoOf(row)}
                size={60}
                hasFront={front.isVerified}
                hasBack={back.isVerified}
              />
            </Tap>
            <span className={styles.title}>
              <DisplayNameText
                text={name}
                boldStart={product.boldStart}
                boldLength={product.boldLength}
                bold={BOLD}
                maxLines={2}
              />
              <small>{[product.brand?.name.trim() || '—', sizeLabel(product.size)].filter(Boolean).join(' · ')}</small>
              <StockTag bottles={bottles} label={older.stockOf(String(bottles))} testId="product-bottles" />
            </span>
          </span>
        }
      >
        <Tabs items={mayManage ? tabs : tabs.slice(0, 1)} value={tab} onPick={pick} />
      </SheetHead>
      {tab === 'stock' ? (
        <AdjustStockTab product={product} current={bottles} onDone={booked} />
      ) : (
        <ProductDetails input={{ ...input, row }} labels={labels} onAdjust={() => pick('stock')} close={close} />
      )}
    </>
  )
})
