import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Page } from '#kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import type { PageOfHome } from '../screens.ts'
import { AllCodes } from './AllCodes.tsx'
import { CodeCheck } from './CodeCheck.tsx'
import { CodeStatistics } from './CodeStatistics.tsx'

const TABS = [
  { value: 'scanner', label: 'Scanner', testId: 'codes-scanner' },
  { value: 'all', label: 'All Codes', testId: 'codes-all' },
  { value: 'statistics', label: 'Statistics', testId: 'codes-statistics' },
] as const

export default observer(function SecurityCodeScanner({ close, menu }: ScreenProps<PageOfHome>) {
  const excise = useApp().get(ExciseProvider)
  const [tab, show] = useState<(typeof TABS)[number]['value']>('scanner')
  const [typed, type] = useState('')
  useEffect(() => {
    void excise.securityCodes.load()
    void excise.securityCodeStats.load()
  }, [excise])
  return (
    <Page
      look="older"
      ownScroll
      top={
        <ExciseBar
          title="Security Codes"
          close={close}
          menu={menu}
          below={<Tabs items={TABS} value={tab} onPick={show} />}
        />
      }
    >
      {tab === 'scanner' && <CodeCheck typed={typed} type={type} />}
      {tab === 'all' && <AllCodes codes={excise.securityCodes} />}
      {tab === 'statistics' && <CodeStatistics stats={excise.securityCodeStats} />}
    </Page>
  )
})
