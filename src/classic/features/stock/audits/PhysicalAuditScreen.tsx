import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ActiveAudit } from '#classic/data/stock/audits/ActiveAudit.ts'
import type { AuditType } from '#classic/data/stock/audits/AuditSession.ts'
import type { StartAuditRequest } from '#classic/data/stock/audits/PhysicalAuditService.ts'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { permissionText } from '#core/server/permissionText.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, ClockIcon, DocumentIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { AuditOverview } from './AuditOverview.tsx'
import { auditTypes } from './auditLooks.ts'
import { CashAuditScreen } from './CashAuditScreen.tsx'
import { InventoryAuditScreen } from './InventoryAuditScreen.tsx'
import { auditHistoryScreen } from './screens.ts'
import { showSchedules } from './showSchedules.tsx'
import { SHOWN_MS, startAudit } from './startAudit.ts'

const TABS = [
  { value: 'overview', label: 'Overview', testId: 'audit-tab-overview' },
  { value: 'cash', label: 'Cash', testId: 'audit-tab-cash' },
  { value: 'inventory', label: 'Inventory', testId: 'audit-tab-inventory' },
] as const

const EXPLAINED: Readonly<Record<AuditType, string>> = {
  cash: 'Count cash with denomination breakdown',
  inventory: 'Verify physical stock quantities',
  combined: 'Complete cash and inventory audit',
}

const askType = () =>
  choose<AuditType>({
    as: 'sheet',
    title: 'Start New Audit',
    text: 'Select the type of audit you want to perform',
    options: (['cash', 'inventory', 'combined'] as const).map((type) => {
      const { label, Icon, tone } = auditTypes[type]
      return {
        value: type,
        label,
        sub: EXPLAINED[type],
        icon: <Icon width={24} height={24} color={tone} aria-hidden="true" />,
        testId: `audit-new-${type}`,
      }
    }),
  })

export default observer(function PhysicalAuditScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const { user, may } = app.get(AuthProvider)
  const audit = app.get(ActiveAudit)
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('overview')
  const head = { title: 'Physical Audit', onBack: () => close() }
  if (!may('auditShops')) {
    return (
      <Page look="older" top={<CustomAppBar {...head} />} testId="audits-denied">
        <StateView look="older" kind="noPermission" text={permissionText('', 'manager', user?.role)} />
      </Page>
    )
  }
  const showStep = () => setTab(audit.type === 'inventory' ? 'inventory' : 'cash')
  const start = async (request: StartAuditRequest) => {
    if (await startAudit(app, request)) showStep()
  }
  const startOfType = (type: AuditType) =>
    selectedShop
      ? start({ shopId: selectedShop.id, type })
      : SnackbarHelper.showWarning('Please select a shop first', SHOWN_MS)
  const startNew = async () => {
    const type = await askType()
    if (type) await startOfType(type)
  }
  const shopId = selectedShop?.id
  const top = (
    <CustomAppBar
      {...head}
      actions={
        <>
          <IconButton
            label="Audit Schedules"
            icon={<ClockIcon width={24} height={24} aria-hidden="true" />}
            testId="audit-schedules"
            onTap={() => showSchedules(shopId)}
          />
          <IconButton
            label="Audit History"
            icon={<DocumentIcon width={24} height={24} aria-hidden="true" />}
            testId="audit-history"
            onTap={() => open(auditHistoryScreen)}
          />
        </>
      }
      below={<Tabs items={TABS} value={tab} onPick={setTab} />}
    />
  )
  const done = () => setTab('overview')
  return (
    <>
      {tab === 'overview' && (
        <AuditOverview top={top} shopId={shopId} onStart={start} onStartType={startOfType} onContinue={showStep} />
      )}
      {tab === 'cash' && <CashAuditScreen top={top} onDone={done} />}
      {tab === 'inventory' && <InventoryAuditScreen top={top} onDone={done} />}
      {!audit.session && (
        <ModernFAB
          label="Start Audit"
          icon={<AddIcon aria-hidden="true" />}
          color="var(--indigo)"
          testId="audit-start"
          onTap={startNew}
        />
      )}
    </>
  )
})
