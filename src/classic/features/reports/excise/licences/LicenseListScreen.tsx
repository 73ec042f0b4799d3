/*
 * Lists the licences under three tabs: all, expiring soon and expired. The provider holds the list
 * and both narrower selections, and this screen keeps only which tab is open. It loads the list on
 * opening and again on a refresh, and a tap on a card opens that licence's details.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { ShieldIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ExcisePage } from '../ExcisePage.tsx'
import { ExciseView } from '../ExciseView.tsx'
import styles from '../excise.module.css'
import { licenseDetailScreen, type PageOfHome } from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'
import { LicenseCard } from './LicenseCard.tsx'

export default observer(function LicenseList({ close, menu }: ScreenProps<PageOfHome>) {
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const t = useTexts(excisePageTexts)
  const excise = useApp().get(ExciseProvider)
  const { licenses } = excise
  // The "void" drops what load returns, because React takes an effect's return value for its
  // cleanup function.
  useEffect(() => void licenses.load(), [licenses])
  const [tab, show] = useState<'all' | 'expiringSoon' | 'expired'>('all')
  // Shared by all the cards, so that no two of them judge their status by different moments.
  const now = useNow()
  // Before the first load "all" is an empty list. Whether there is anything to show yet is left to
  // ExciseView, which is given the load itself; the text for no licences is for a tab that turned
  // out empty.
  const shown = {
    all: licenses.value ?? [],
    expiringSoon: excise.expiringSoonLicenses,
    expired: excise.expiredLicenses,
  }[tab]
  // "as const" keeps each value a literal, so that what a tab hands to "show" fits the state's
  // type. The values must match the keys of "shown".
  const tabs = [
    { value: 'all', label: common.all, testId: 'licenses-all' },
    { value: 'expiringSoon', label: t.expiringSoon, testId: 'licenses-expiring' },
    { value: 'expired', label: older.expired, testId: 'licenses-expired' },
  ] as const
  return (
    <ExcisePage
      pad="16px"
      title={t.exciseLicenses}
      onBack={close}
      menu={menu}
      below={<Tabs items={tabs} value={tab} onPick={show} />}
      onRefresh={licenses.load}
    >
      <ExciseView of={licenses} failed={t.licensesNotLoaded}>
        {() =>
          shown.length === 0 ? (
            <StateView icon={<ShieldIcon width={64} />} text={t.noLicenses} />
          ) : (
            <div className={styles.cards} data-testid="licenses">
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
    </ExcisePage>
  )
})
