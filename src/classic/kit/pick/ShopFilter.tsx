import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, DropDownIcon, ShopIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './ShopFilter.module.css'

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
  const selection = app.get(ShopSelectionProvider)
  useEffect(() => void selection.ensureLoaded(), [selection])
  const pick = (id: string) => {
    app.platform.haptics.selection()
    onPick(id)
  }
  const ask = async () => {
    const options = [
      { value: '', label: 'All Shops', testId: `${testId}-all` },
      ...selection.shops.map(({ id, name }) => ({ value: id, label: name, testId: `${testId}-${id}` })),
    ]
    const chosen = await choose({ as: 'sheet', title: 'Shop', options, selected: shopId })
    if (chosen !== undefined) pick(chosen)
  }
  return (
    <div className={styles.filter}>
      <Tap className={styles.shop} aria-haspopup="dialog" testId={testId} onTap={ask}>
        <ShopIcon width={22} height={22} aria-hidden="true" />
        <span className={styles.name}>{selection.dukaanein.get(shopId) ?? 'All Shops'}</span>
        <DropDownIcon width={24} height={24} aria-hidden="true" />
      </Tap>
      {shopId && (
        <IconButton
          label="All Shops"
          icon={<CloseIcon width={22} height={22} aria-hidden="true" />}
          testId={`${testId}-clear`}
          onTap={() => pick('')}
        />
      )}
    </div>
  )
})
