/*
 * Lists a button for each shop, which opens that shop's sales history with no limit on the days.
 */
import { observer } from 'mobx-react-lite'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { salesHistorySheet } from './screens.ts'

/** Past sales of each shop of whoever is signed in. */
export default observer(function SalesHistoryGallery() {
  // Pairs of shop id and name; while there are none the page is empty. The observer draws the
  // buttons again when the shops change.
  const shops = useApp().get(ShopSelectionProvider).dukaanein
  return (
    <div style={{ display: 'grid', gap: 8, padding: 16 }}>
      {[...shops].map(([shopId, shopName]) => (
        <V2Button
          key={shopId}
          label={shopName}
          onTap={() => open(salesHistorySheet, { shopId, shopName, label: 'All days', window: {} })}
        />
      ))}
    </div>
  )
})
