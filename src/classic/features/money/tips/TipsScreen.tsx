/*
 * Holds the tips screen with its three tabs for whichever shop is selected. The outer component
 * watches the selection and gives the inner one the shop's id as its key, so a change of shop
 * throws the old state away and mounts a new one. The inner component owns the one `TipsState`
 * which the tabs and the sheet for a new tip all share.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, SettingsIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { PayoutsTab } from './PayoutsTab.tsx'
import { PoolsTab } from './PoolsTab.tsx'
import { showAddTip } from './showAddTip.tsx'
import { TipsOverview } from './TipsOverview.tsx'

/**
 * Each `label` is a key of the texts, turned into words when the tabs are drawn. `as const` keeps
 * the literal values, from which the type of `tab` is made.
 */
const TABS = [
  { value: 'overview', label: 'overview', testId: 'tips-tab-overview' },
  { value: 'pools', label: 'pools', testId: 'tips-tab-pools' },
  { value: 'payouts', label: 'payouts', testId: 'tips-tab-payouts' },
] as const

export default observer(function TipsScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // `void` drops the promise, because an effect may return nothing but a cleanup function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Another shop begins anew: no figure stands under a wrong name.
  return <TipsOfShop key={selectedShop?.id} app={app} shop={selectedShop} onBack={close} />
})

function TipsOfShop({ app, shop, onBack }: { app: App; shop: Shop | undefined; onBack: () => void }) {
  const t = useTexts(moneyTexts)
  const common = useTexts(commonTexts)
  // Made once per mount, so a later change of `shop` alone would not reach it. The key set by
  // `TipsScreen` is what brings in another shop.
  const [tips] = useState(() => new TipsState(app, shop?.id))
  useEffect(() => void tips.refresh(), [tips])
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('overview')
  const gear = (
    <IconButton
      label={common.settings}
      icon={<SettingsIcon width={24} />}
      testId="tips-settings"
      onTap={() => SnackbarHelper.showInfo(t.settingsSoon)}
    />
  )
  // All three elements are created, but just the one for `tab` is rendered. Leaving a tab unmounts
  // it; what is in `tips` stays.
  const views: Record<typeof tab, ReactNode> = {
    overview: <TipsOverview tips={tips} />,
    pools: <PoolsTab tips={tips} />,
    payouts: <PayoutsTab tips={tips} />,
  }
  return (
    <Page
      pad="16px 16px 96px"
      title={t.tips}
      subtitle={shop?.name}
      onBack={onBack}
      actions={gear}
      below={<Tabs items={TABS.map((one) => ({ ...one, label: t[one.label] }))} value={tab} onPick={setTab} />}
      bottom={<ModernFAB label={t.addTip} icon={<AddIcon />} testId="tips-add" onTap={() => showAddTip(tips)} />}
      onRefresh={tab === 'overview' ? tips.refresh : undefined}
      testId={`tips-${tab}`}
    >
      {views[tab]}
    </Page>
  )
}
