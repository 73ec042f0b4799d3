/*
 * Fills the place of a workspace that cannot work without a shop. While the home does not know its
 * shops, ShopLoad shows waiting or a failed load; only after that does it say that there are none.
 */
import { observer } from 'mobx-react-lite'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { AddShopIcon, ShopIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useHome } from './useHome.ts'

/** In place of what needs a shop: there is none, or nobody knows yet. */
export const NoShops = observer(function NoShops() {
  const { home, actions } = useHome()
  const t = useTexts(shopTexts)
  // Without this, somebody whose shops are still loading would read that he has none.
  if (!home.shopsKnown) return <ShopLoad />
  // False when he may not add a shop; the `|| undefined` below then turns that into no button at
  // all.
  const action = actions.mayAddShop && {
    label: t.addShop,
    icon: <AddShopIcon />,
    onTap: actions.addShop,
    testId: 'v2-koi-dukaan-jodo',
  }
  return (
    <StateView
      look="v2"
      icon={<ShopIcon width={48} />}
      text={home.runsTheShop ? t.noShopsYet : t.noShopAssigned}
      action={action || undefined}
      testId="v2-home-koi-dukaan"
    />
  )
})

/**
 * Reads the provider itself, since the home tells only whether the shops are known, not why they
 * are not.
 */
const ShopLoad = observer(function ShopLoad() {
  const shops = useApp().get(ShopSelectionProvider)
  const t = useTexts(shopTexts)
  const { retry } = useTexts(commonTexts)
  // No load running and no failure means that none has begun or told its end yet, so that waits as
  // well. A failure shows only while no new load runs.
  if (shops.isLoading || !shops.failure) {
    return <Waiting testId="v2-home-dukaan-intezaar" />
  }
  return (
    <StateView
      kind="loadError"
      look="v2"
      text={t.shopsDidNotLoad}
      action2={{ label: retry, onTap: shops.loadShops, testId: 'v2-home-dukaan-phir' }}
      testId="v2-home-dukaan-galti"
    />
  )
})
