/*
 * Lists the excise licences under three tabs. ExciseProvider holds the licences and works out
 * which are expiring or expired; the screen keeps nothing but the chosen tab. LoadView stands
 * between the two and draws the cards, or a note that there are none, from the list that belongs
 * to the tab.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ExciseProvider } from '#data/excise/ExciseProvider.ts'
import { ModernFAB } from '#kit/controls/ModernFAB.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, ErrorMarkIcon, ShieldIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import styles from '../excise.module.css'
import { TONES } from '../exciseFigures.ts'
import { addLicenseScreen, licenseDetailScreen, type PageOfHome } from '../screens.ts'
import { LicenseCard } from './LicenseCard.tsx'

/**
 * Each value is also a key of `shown` below, and `as const` keeps the values exact for the type of
 * the tab's state. A new tab needs a list under the same name there.
 */
const TABS = [
  { value: 'all', label: 'All', testId: 'licenses-all' },
  { value: 'expiringSoon', label: 'Expiring Soon', testId: 'licenses-expiring' },
  { value: 'expired', label: 'Expired', testId: 'licenses-expired' },
] as const

export default observer(function LicenseList({ close, menu }: ScreenProps<PageOfHome>) {
  const excise = useApp().get(ExciseProvider)
  const { licenses } = excise
  // `void` drops the result of load, since React takes what an effect returns for its cleanup.
  useEffect(() => void licenses.load(), [licenses])
  const [tab, show] = useState<(typeof TABS)[number]['value']>('all')
  // One time for all cards, so that they judge their dates by the same moment.
  const now = useNow()
  // All three lists are looked up on each drawing and one is picked. The empty list stands in
  // while the licences have no value yet.
  const shown = {
    all: licenses.value ?? [],
    expiringSoon: excise.expiringSoonLicenses,
    expired: excise.expiredLicenses,
  }[tab]
  // The button for adding stands outside LoadView, so it doesn't depend on the licences having
  // loaded. Pulling to refresh calls the same load as the effect above.
  return (
    <Page
      look="older"
      pad="16px"
      top={
        <ExciseBar
          title="Excise Licenses"
          close={close}
          menu={menu}
          below={<Tabs items={TABS} value={tab} onPick={show} />}
        />
      }
      onRefresh={licenses.load}
    >
      <LoadView
        of={licenses}
        failed="Error loading licenses"
        icon={<ErrorMarkIcon width={64} height={64} color={TONES.red} />}
        saysWhy
        retry="Retry"
      >
        {() =>
          shown.length === 0 ? (
            <StateView icon={<ShieldIcon width={64} height={64} />} text="No licenses found" />
          ) : (
            <div className={`${styles.cards} ${styles.overFab}`} data-testid="licenses">
              {shown.map((license) => (
                <LicenseCard
                  key={license.id}
                  license={license}
                  now={now}
                  onTap={() => open(licenseDetailScreen, { license })}
                />
              ))}
            </div>
          )
        }
      </LoadView>
      <ModernFAB label="Add License" icon={<AddIcon />} testId="license-add" onTap={() => open(addLicenseScreen)} />
    </Page>
  )
})
