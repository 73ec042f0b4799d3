/*
 * Lets somebody go through stock purchases on two tabs, those that wait and the history, and
 * approve or reject them. The chosen shop narrows both lists, while the status narrows only the
 * history. Both loads belong to the page and not to the tab, so the count of what waits shows on
 * either one. A decision passes through a dialog first, and the lists change only once that has
 * answered true.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { canApprove } from '#classic/kit/goods/purchaseWords.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { ShopFilter } from '#classic/kit/pick/ShopFilter.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { ClockIcon, HistoryIcon, RefreshIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askApproval, askRejection } from './askDecision.tsx'
import type { Decide } from './PurchaseCards.tsx'
import { History, Pending } from './PurchaseLists.tsx'
import styles from './purchases.module.css'
import { approvalTexts } from './texts/index.ts'

const StockManagement = observer(function StockManagement({ close }: ScreenProps<object>) {
  const app = useApp()
  const t = useTexts(approvalTexts)
  const { pending: waiting } = useTexts(olderTexts)
  const { refresh: again } = useTexts(commonTexts)
  const provider = app.get(StockPurchaseProvider)
  const [tab, showTab] = useState<'pending' | 'history'>('pending')
  const [shopId, chooseShop] = useState('')
  // Undefined until a status is picked, and the history is then asked for without one.
  const [status, filter] = useState<StockPurchase['status']>()
  // The array names what the loader reads, here the provider and the shop. A loader that comes to
  // read more needs that in its array too, as the history has the status.
  const pending = useLoad(() => provider.pendingApprovals(shopId), [provider, shopId])
  const history = useLoad(() => provider.purchaseHistory({ shopId, status }), [provider, shopId, status])
  // Settles when both loads have, and rejects as soon as one does. The button, the pull on the
  // page and both lists use it.
  const reload = () => Promise.all([pending.load(), history.load()])

  // With nobody signed in the role is undefined, and canApprove has to answer for that as well.
  const role = app.get(AuthProvider).user?.role
  // Undefined means that the purchase still waits, so both lists stay as they are. Otherwise it
  // leaves the pending list by its id, and the history is loaded again without the decision
  // waiting for that.
  const decided = (purchase: StockPurchase, isDecided: true | undefined) => {
    if (!isDecided) return
    pending.drop(purchase.id)
    void history.load()
  }
  const decide: Decide = {
    approve: async (purchase) => decided(purchase, await askApproval(app, purchase)),
    reject: async (purchase) => decided(purchase, await askRejection(app, purchase)),
  }
  // Asked for each purchase, since the answer depends on the purchase as well as on the role.
  // Undefined tells a card that there is nothing to decide for this person.
  const decideOn = (purchase: StockPurchase) => (canApprove(purchase, role) ? decide : undefined)

  // Kept as literals so that the values fit the two that showTab accepts.
  const tabs = [
    {
      value: 'pending',
      label: waiting,
      icon: <ClockIcon />,
      mark: <CountBadge n={pending.total} fill="var(--amber-deep)" />,
    },
    { value: 'history', label: t.history, icon: <HistoryIcon /> },
  ] as const
  const refresh = (
    <IconButton label={again} icon={<RefreshIcon width={24} />} testId="purchases-refresh" onTap={reload} />
  )
  const top = (
    <CustomAppBar
      title={t.title}
      onBack={close}
      actions={refresh}
      below={<Tabs items={tabs} value={tab} onPick={showTab} label={t.title} />}
    />
  )
  return (
    <Page pad="12px 16px 24px" top={top} onRefresh={reload}>
      <div className={styles.cards}>
        <ShopFilter shopId={shopId} testId="purchases-shop" onPick={chooseShop} />
        {tab === 'pending' ? (
          <Pending of={pending} onRefresh={reload} decideOn={decideOn} />
        ) : (
          <History of={history} status={status} onFilter={filter} onRefresh={reload} decideOn={decideOn} />
        )}
      </div>
    </Page>
  )
})

export default StockManagement
