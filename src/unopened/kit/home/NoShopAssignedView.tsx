/*
 * Stands in place of the shops when there are none to show. hasFailed alone picks the kind, icon
 * and words, so a failed load never reads like an account without a shop.
 */
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { OfflineIcon, RefreshIcon, ShopIcon } from '#kit/icons.ts'

interface Props {
  /** The shops couldn't be loaded: nobody knows whether he has one. */
  hasFailed: boolean
  /**
   * Offered in both cases: after an empty answer, too, an administrator may have assigned a shop
   * in the meantime.
   */
  onRetry: () => unknown
}

export const NoShopAssignedView = ({ hasFailed, onRetry }: Props) => (
  <StateView
    kind={hasFailed ? 'loadError' : 'noData'}
    icon={hasFailed ? <OfflineIcon width={36} /> : <ShopIcon width={36} />}
    title={hasFailed ? 'Couldn’t load your shops' : 'No shop assigned'}
    text={
      hasFailed
        ? 'We couldn’t load your shops just now. Please check your connection and tap Retry.'
        : 'Your administrator hasn’t assigned any shops to your account yet. Please contact your admin to grant access.'
    }
    action={{ label: 'Retry', icon: <RefreshIcon />, testId: 'home-shops-retry', onTap: onRetry }}
  />
)
