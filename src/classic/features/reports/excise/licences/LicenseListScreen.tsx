import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { AddIcon, ShieldIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { addLicenseScreen, licenseDetailScreen, type PageOfHome } from '../screens.ts'
import { LicenseCard } from './LicenseCard.tsx'

const TABS = [
  { value: 'all', label: 'All', testId: 'licenses-all' },
  { value: 'expiringSoon', label: 'Expiring Soon', testId: 'licenses-expiring' },
  { value: 'expired', label: 'Expired', testId: 'licenses-expired' },
] as const

export default observer(function LicenseList({ close, menu }: ScreenProps<PageOfHome>) {
  const excise = useApp().get(ExciseProvider)
  const { licenses } = excise
  useEffect(() => void licenses.load(), [licenses])
  const [tab, show] = useState<(typeof TABS)[number]['value']>('all')
  const now = useNow()
  const shown = {
    all: licenses.value ?? [],
    expiringSoon: excise.expiringSoonLicenses,
    expired: excise.expiredLicenses,
  }[tab]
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
      <ExciseView of={licenses} failed="Error loading licenses">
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
      </ExciseView>
      <ModernFAB label="Add License" icon={<AddIcon />} testId="license-add" onTap={() => open(addLicenseScreen)} />
    </Page>
  )
})
