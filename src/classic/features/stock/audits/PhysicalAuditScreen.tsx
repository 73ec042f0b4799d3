/*
 * Holds the tabs for auditing a shop and decides which step is shown. It checks the right to
 * audit, picks the shop, and turns the wishes of the overview and the start button into a
 * StartAuditRequest. Once startAudit succeeds it moves to the step that fits the audit's type, and
 * each step returns to the overview through onDone. The audit itself lives in ActiveAudit, so
 * changing tabs unmounts a step without losing its counts.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import type { AuditType } from '#data/stock/audits/AuditSession.ts'
import type { StartAuditRequest } from '#data/stock/audits/PhysicalAuditService.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, ClockIcon, DocumentIcon } from '#kit/icons.ts'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { deniedText } from '#l10n/failures/deniedText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AuditOverview } from './AuditOverview.tsx'
import { auditTypes } from './auditLooks.ts'
import { CashAuditScreen } from './CashAuditScreen.tsx'
import { InventoryAuditScreen } from './InventoryAuditScreen.tsx'
import { auditHistoryScreen } from './screens.ts'
import { showSchedules } from './showSchedules.tsx'
import { SHOWN_MS, startAudit } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'

/**
 * Each value is also a key in auditTexts, from which the tab gets its label, and the union of
 * these values is the type of the tab state.
 */
const TABS = [
  { value: 'overview', testId: 'audit-tab-overview' },
  { value: 'cash', testId: 'audit-tab-cash' },
  { value: 'inventory', testId: 'audit-tab-inventory' },
] as const

/**
 * Asks which type of audit to begin. The caller has to expect no answer, as the sheet can be
 * closed without a choice. Each type needs a text that ends in "Explained", such as cashExplained.
 */
const askType = (app: App) => {
  const t = app.get(Bhasha).of(auditTexts)
  return choose<AuditType>({
    as: 'sheet',
    title: t.startNew,
    text: t.whichType,
    options: (['cash', 'inventory', 'combined'] as const).map((type) => {
      const { label, Icon, tone } = auditTypes[type]
      return {
        value: type,
        label: t[label],
        sub: t[`${type}Explained`],
        icon: <Icon width={24} color={tone} />,
        testId: `audit-new-${type}`,
      }
    }),
  })
}

/**
 * The screen behind physicalAuditScreen, which loads it through its default export.
 */
export default observer(function PhysicalAuditScreen({ close }: ScreenProps<object>) {
  const t = useTexts(auditTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // Makes sure the shops are loaded, since the screen may be opened before anything else asked for
  // them. The "void" drops the result, because an effect may return nothing but a cleanup
  // function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const { user, may } = app.get(AuthProvider)
  const audit = app.get(ActiveAudit)
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('overview')
  // What is counted goes to the shop where the audit began.
  const subtitle = audit.session?.shopName || selectedShop?.name
  const head = { title: t.physicalAudit, subtitle, onBack: () => close() }
  // Stands after the hooks so that their order stays the same if the permission changes while the
  // screen is open. It comes before any way to start an audit is drawn.
  if (!may('auditShops')) {
    return (
      <Page top={<CustomAppBar {...head} />} testId="audits-denied">
        <StateView
          kind="noPermission"
          text={deniedText(app.get(Bhasha), { required_role: 'manager', user_role: user?.role })}
        />
      </Page>
    )
  }
  // A combined audit goes to the cash tab first; just a pure inventory audit goes straight to the
  // bottles. The type is read when this is called, so after a start it is that of the new audit.
  const showStep = () => setTab(audit.type === 'inventory' ? 'inventory' : 'cash')
  // A start that doesn't succeed leaves the user on the current tab.
  const start = async (request: StartAuditRequest) => {
    if (await startAudit(app, request)) showStep()
  }
  // Without a selected shop there is nothing to audit, so a warning is shown and no request is
  // made. Scheduled audits don't pass through here, as they bring their own shop.
  const startOfType = (type: AuditType) =>
    selectedShop
      ? start({ shopId: selectedShop.id, type })
      : SnackbarHelper.showWarning(older.chooseShopFirst, SHOWN_MS)
  const startNew = async () => {
    const type = await askType(app)
    if (type) await startOfType(type)
  }
  const shopId = selectedShop?.id
  const top = (
    <CustomAppBar
      {...head}
      actions={
        <>
          <IconButton
            label={t.schedules}
            icon={<ClockIcon width={24} />}
            testId="audit-schedules"
            onTap={() => showSchedules(shopId)}
          />
          <IconButton
            label={t.history}
            icon={<DocumentIcon width={24} />}
            testId="audit-history"
            onTap={() => open(auditHistoryScreen)}
          />
        </>
      }
      below={<Tabs items={TABS.map((one) => ({ ...one, label: t[one.value] }))} value={tab} onPick={setTab} />}
    />
  )
  const done = () => setTab('overview')
  // Only the chosen tab is mounted. The start button is offered on each tab, but disappears while
  // there is a session, so a second audit can't be begun from it on top of the first.
  return (
    <>
      {tab === 'overview' && (
        <AuditOverview top={top} shopId={shopId} onStart={start} onStartType={startOfType} onContinue={showStep} />
      )}
      {tab === 'cash' && <CashAuditScreen top={top} onDone={done} />}
      {tab === 'inventory' && <InventoryAuditScreen top={top} onDone={done} />}
      {!audit.session && (
        <ModernFAB
          label={t.startAudit}
          icon={<AddIcon />}
          color="var(--indigo)"
          testId="audit-start"
          onTap={startNew}
        />
      )}
    </>
  )
})
