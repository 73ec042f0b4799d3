/*
 * A strip that names the shop a list is narrowed to and lets it be changed. The owner holds
 * `shopId`; this only reads the shops and reports a choice through `onPick`. A tap on the strip
 * opens a sheet with all shops, and the cross, there only while a shop is set, goes straight back
 * to "". Both ways end in `pick`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, DropDownIcon, ShopIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './ShopFilter.module.css'
import { pickTexts } from './texts/index.ts'

interface Props {
  /** "" for all. */
  shopId: string
  /** The strip's. "…-all", "…-clear" and "…-" with a shop's id are the others. */
  testId: string
  onPick: (shopId: string) => void
}

/** Above an older list: of which shop it is. */
export const ShopFilter = observer(function ShopFilter({ shopId, testId, onPick }: Props) {
  const app = useApp()
  const t = useTexts(pickTexts)
  const { shop } = useTexts(commonTexts)
  const selection = app.get(ShopSelectionProvider)
  // `void` keeps the promise from being returned, since React takes an effect's result for its
  // cleanup.
  useEffect(() => void selection.ensureLoaded(), [selection])
  // Shared by the sheet and the cross, so that both give the same haptic tick before the owner
  // hears of it.
  const pick = (id: string) => {
    app.platform.haptics.selection()
    onPick(id)
  }
  const ask = async () => {
    // Built at the tap from the shops known by then. "All" comes first with the value "", the same
    // that `shopId` uses, so it is marked as selected when no shop is set.
    const options = [
      { value: '', label: t.allShops, testId: `${testId}-all` },
      ...selection.shops.map(({ id, name }) => ({ value: id, label: name, testId: `${testId}-${id}` })),
    ]
    const chosen = await choose({ as: 'sheet', title: shop, options, selected: shopId })
    // Compared with `undefined` and not by truth, because "" is a real answer here: all shops.
    // Only a sheet closed without a choice changes nothing.
    if (chosen !== undefined) pick(chosen)
  }
  return (
    <div className={styles.filter}>
      <Tap className={styles.shop} aria-haspopup="dialog" testId={testId} onTap={ask}>
        <ShopIcon width={22} />
        <span className={shared.words}>{selection.dukaanein.get(shopId) ?? t.allShops}</span>
        <DropDownIcon width={24} />
      </Tap>
      {shopId && (
        <IconButton
          label={t.allShops}
          icon={<CloseIcon width={22} />}
          testId={`${testId}-clear`}
          onTap={() => pick('')}
        />
      )}
    </div>
  )
})
