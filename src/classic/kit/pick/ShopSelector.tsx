/*
 * Shows the chosen shop as a button that opens the shop picker, and loads the shops it offers. On
 * mounting it asks the provider for them; until there are some, a ring or an error with a retry
 * stands in the button's place. The choice itself belongs to the parent: a picked shop goes out
 * through `onPick` and is shown once it comes back as `shop`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { DropDownIcon, ErrorMarkIcon, RefreshIcon, ShopIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './ShopSelector.module.css'
import { showShopPicker } from './showShopPicker.tsx'
import { pickTexts } from './texts/index.ts'

interface Props {
  shop: Shop | undefined
  disabled?: boolean
  testId: string
  onPick: (shop: Shop) => void
}

/** The shop for which an older form is. */
export const ShopSelector = observer(function ShopSelector({ shop, disabled, testId, onPick }: Props) {
  const app = useApp()
  const t = useTexts(pickTexts)
  const { required } = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const { shops, isLoading, failure, ensureLoaded, loadShops } = app.get(ShopSelectionProvider)
  // The `void` lets the effect return nothing; React would otherwise take the promise for a
  // cleanup function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Only for an empty list: once there are shops, a reload or its failure leaves the button in
  // place.
  if (shops.length === 0 && isLoading) {
    return (
      <div className={styles.box} role="status">
        <Ring size={20} />
      </div>
    )
  }
  if (shops.length === 0 && failure) {
    return (
      <div className={styles.box} data-bad role="alert">
        <ErrorMarkIcon />
        <span>{failureText(app.get(Bhasha), failure, common.couldNotLoad)}</span>
        <IconButton label={common.refresh} icon={<RefreshIcon />} testId={`${testId}-again`} onTap={loadShops} />
      </div>
    )
  }
  // `currentId` marks the present shop in the picker. Closing it without a choice gives undefined,
  // and the parent isn't told.
  const pick = async () => {
    app.platform.haptics.light()
    const picked = await showShopPicker({ shops, currentId: shop?.id, search: true })
    if (picked) onPick(picked)
  }
  // Also reached with no shops, no loading and no failure: the button then stands there without a
  // tap.
  return (
    <Tap
      className={styles.box}
      data-chosen={shop ? '' : undefined}
      testId={testId}
      onTap={disabled || shops.length === 0 ? undefined : pick}
    >
      <ShopIcon />
      <span>
        {shop?.name ?? t.changeShop}
        {shop ? <small>{shop.address}</small> : <small data-bad>{required}</small>}
      </span>
      <DropDownIcon />
    </Tap>
  )
})
