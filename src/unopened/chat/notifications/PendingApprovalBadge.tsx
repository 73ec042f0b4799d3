/*
 * Wraps an icon in a count of waiting cash entries when a shop is selected and the user's role
 * runs it; otherwise the icon is returned bare.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { runsTheShop } from '#core/access/permissions.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useWaitingCash } from '#unopened/kit/cash/useWaitingCash.ts'
import { Badged } from '#unopened/kit/layout/Badged.tsx'

/** Any icon with the number of cash entries that wait for whoever runs the shop. Nobody else sees one. */
export const PendingApprovalBadge = observer(function PendingApprovalBadge({ children }: { children: ReactNode }) {
  const app = useApp()
  const shopId = app.get(ShopSelectionProvider).selectedShop?.id
  if (!shopId || !runsTheShop(app.get(AuthProvider).user?.role)) return children
  return <Badged badge={<Waiting shopId={shopId} />}>{children}</Badged>
})

/**
 * A component of its own because a hook can't follow the early return above: useWaitingCash is
 * called here only for a user who has passed both checks.
 */
const Waiting = observer(function Waiting({ shopId }: { shopId: string }) {
  return <CountBadge n={useWaitingCash(shopId).count} testId="approval-badge" />
})
