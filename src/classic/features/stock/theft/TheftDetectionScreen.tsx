/*
 * Shows the theft pages to users who may audit shops, and a refusal to everyone else. The shared
 * TheftState is refreshed from here once the right is there, and the bell and the overview read
 * their figures from it. The chosen tab lives in this screen; the tab pages get the same finished
 * top bar handed in, so title, bell and tabs stay alike while the page below changes.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { NotificationsIcon, TuneIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { deniedText } from '#l10n/failures/deniedText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AnomaliesTab } from './AnomaliesTab.tsx'
import { InvestigationsTab } from './InvestigationsTab.tsx'
import { showAlerts } from './showAlerts.tsx'
import { TheftOverview } from './TheftOverview.tsx'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { SHOWN_MS } from './theftWords.ts'

/**
 * The values are also keys of the theft texts, since a tab's label is read as t[one.value]; a new
 * tab needs a text of the same name.
 */
const TABS = [
  { value: 'overview', testId: 'theft-tab-overview' },
  { value: 'anomalies', testId: 'theft-tab-anomalies' },
  { value: 'investigations', testId: 'theft-tab-investigations' },
] as const

export default observer(function TheftDetectionScreen({ close }: ScreenProps<object>) {
  const t = useTexts(theftTexts)
  const { allShops } = useTexts(commonTexts)
  const app = useApp()
  const { user, may } = app.get(AuthProvider)
  const isAllowed = may('auditShops')
  const theft = app.get(TheftState)
  useEffect(() => {
    // A refused user causes no load. If the right is granted while the screen is open, the effect
    // runs again and loads then.
    if (isAllowed) void theft.refresh()
  }, [theft, isAllowed])
  // This hook has to stay above the early return: React needs the same hooks in the same order on
  // each render, even when the right changes in between.
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('overview')
  const head = { title: t.theftDetection, subtitle: allShops, onBack: () => close() }
  if (!isAllowed) {
    return (
      <Page top={<CustomAppBar {...head} />} testId="theft-denied">
        <StateView
          kind="noPermission"
          text={deniedText(app.get(Bhasha), { required_role: 'manager', user_role: user?.role })}
        />
      </Page>
    )
  }
  const top = (
    <CustomAppBar
      {...head}
      actions={
        <>
          <Bell />
          <IconButton
            label={t.detectionSettings}
            icon={<TuneIcon width={24} />}
            testId="theft-settings"
            onTap={() => SnackbarHelper.showInfo(t.settingsSoon, SHOWN_MS)}
          />
        </>
      }
      below={<Tabs items={TABS.map((one) => ({ ...one, label: t[one.value] }))} value={tab} onPick={setTab} />}
    />
  )
  if (tab === 'anomalies') return <AnomaliesTab top={top} />
  if (tab === 'investigations') return <InvestigationsTab top={top} />
  // What is neither of the two tabs above falls through to the overview, which can itself switch
  // to the anomalies through onSeeAll.
  return <TheftOverview top={top} onSeeAll={() => setTab('anomalies')} />
})

/** A count that isn't known shows no badge. */
const Bell = observer(function Bell() {
  const t = useTexts(theftTexts)
  const { alerts } = useApp().get(TheftState)
  const icon = (
    <span className={styles.bell}>
      <NotificationsIcon width={24} />
      <CountBadge n={alerts.fresh?.length ?? 0} cap={9} testId="theft-unread" />
    </span>
  )
  // A failed load counts as known too, so the sheet can be opened to see the failure. Before
  // either outcome the bell has no tap handler.
  const isKnown = alerts.value !== undefined || alerts.hasFailed
  return <IconButton label={t.alerts} icon={icon} testId="theft-bell" onTap={isKnown ? showAlerts : undefined} />
})
