/*
 * Lists buttons that lead to older screens, below one that names the selected shop and changes it.
 * The shops and the selection live in ShopSelectionProvider; a choice goes back there, and the
 * observer then draws the new name.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'

interface Props {
  /**
   * The id is the React key as well as the end of the testId, so it must be unique among the
   * doors.
   */
  doors: readonly (readonly [label: string, id: string, onTap: () => unknown])[]
  /** Each door adds its id. */
  testId: string
  children?: ReactNode
}

/** For the gallery: the ways into older screens, and above them the selected shop, for which they open. */
export const ShopDoors = observer(function ShopDoors({ doors, testId, children }: Props) {
  const app = useApp()
  // selectShop and ensureLoaded are called without the provider in front, so they have to be bound
  // to it.
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    // Nothing is loaded for a session without an owner.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    // Closing the picker without a choice keeps the selection.
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (shop) selectShop(shop)
  }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label={selectedShop?.name ?? 'Shop'} testId={`${testId}-shop`} onTap={choose} />
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`${testId}-${id}`} onTap={onTap} />
      ))}
      {children}
    </main>
  )
})
