/*
 * Offers a button for each shop of the signed-in user, which opens that shop's past sales as a
 * sheet. The window is left empty, so no first or last day limits what is shown.
 */
import { observer } from 'mobx-react-lite'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { salesHistorySheet } from './screens.ts'

/** Past sales of each shop of whoever is signed in. */
export default observer(function SalesHistoryGallery() {
  // Shop names by their ids; an empty map is taken as nobody being signed in.
  const { dukaanein } = useApp().get(ShopSelectionProvider)
  return (
    <div style={{ display: 'grid', gap: 8, padding: 16 }}>
      {dukaanein.size === 0 && <p>Nobody is signed in.</p>}
      {[...dukaanein].map(([shopId, shopName]) => (
        <V2Button
          key={shopId}
          label={shopName}
          onTap={() => open(salesHistorySheet, { shopId, shopName, label: 'All days', dates: 'All days', window: {} })}
        />
      ))}
    </div>
  )
})
