import { observer } from 'mobx-react-lite'
import type { CashRequest } from '#data/money/cash/CashRequest.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ShopIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './handover.module.css'

/** The request's own name of the shop, or the one that the user's shops have. */
export const ShopLine = observer(function ShopLine({ request }: { request: CashRequest }) {
  const { dukaanein } = useApp().get(ShopSelectionProvider)
  const name = request.shopName || dukaanein.get(request.shopId)
  if (!name) return null
  return (
    <p className={styles.shop} data-testid={`v2-saunp-dukaan-${request.id}`}>
      <ShopIcon width={16} />
      <span>{name}</span>
    </p>
  )
})
