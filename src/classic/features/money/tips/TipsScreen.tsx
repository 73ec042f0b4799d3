import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { TipsState } from '#classic/data/money/tips/TipsState.ts'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, SettingsIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { PayoutsTab } from './PayoutsTab.tsx'
import { PoolsTab } from './PoolsTab.tsx'
import { showAddTip } from './showAddTip.tsx'
import { TipsOverview } from './TipsOverview.tsx'

const TABS = [
  { value: 'overview', label: 'Overview', testId: 'tips-tab-overview' },
  { value: 'pools', label: 'Pools', testId: 'tips-tab-pools' },
  { value: 'payouts', label: 'Payouts', testId: 'tips-tab-payouts' },
] as const

export default observer(function TipsScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Another shop begins anew: no figure stands under a wrong name.
  return <TipsOfShop key={selectedShop?.id} app={app} shop={selectedShop} onBack={() => close()} />
})

function TipsOfShop({ app, shop, onBack }: { app: App; shop: Shop | undefined; onBack: () => void }) {
  const [tips] = useState(() => new TipsState(app, shop?.id))
  useEffect(() => void tips.refresh(), [tips])
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('overview')
  const gear = (
    <IconButton
      label="Settings"
      icon={<SettingsIcon width={24} height={24} aria-hidden="true" />}
      testId="tips-settings"
      onTap={() => SnackbarHelper.showInfo('Settings - Coming soon')}
    />
  )
  const views: Record<typeof tab, ReactNode> = {
    overview: <TipsOverview tips={tips} />,
    pools: <PoolsTab tips={tips} />,
    payouts: <PayoutsTab tips={tips} />,
  }
  return (
    <Page
      look="older"
      pad="16px 16px 96px"
      top={
        <CustomAppBar
          title="Tips Management"
          subtitle={shop?.name}
          onBack={onBack}
          actions={gear}
          below={<Tabs items={TABS} value={tab} onPick={setTab} />}
        />
      }
      bottom={
        <ModernFAB
          label="Add Tip"
          icon={<AddIcon aria-hidden="true" />}
          testId="tips-add"
          onTap={() => showAddTip(tips)}
        />
      }
      onRefresh={tab === 'overview' ? tips.refresh : undefined}
      testId={`tips-${tab}`}
    >
      {views[tab]}
    </Page>
  )
}
