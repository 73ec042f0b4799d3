/*
 * Puts three views of the shop's security codes under tabs: checking one, listing them all and
 * counting them. The screen starts both loads itself and passes the Load objects down, so a view
 * can be opened while its data is still on the way.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { Tabs } from '#kit/controls/Tabs.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ExcisePage } from '../ExcisePage.tsx'
import type { PageOfHome } from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'
import { AllCodes } from './AllCodes.tsx'
import { CodeCheck } from './CodeCheck.tsx'
import { CodeStatistics } from './CodeStatistics.tsx'

export default observer(function SecurityCodeScanner({ close, menu }: ScreenProps<PageOfHome>) {
  const t = useTexts(excisePageTexts)
  const excise = useApp().get(ExciseProvider)
  const [tab, show] = useState<'scanner' | 'all' | 'statistics'>('scanner')
  // Kept here because CodeCheck is unmounted on another tab, and a half-typed code would be lost
  // with it.
  const [typed, type] = useState('')
  useEffect(() => {
    void excise.securityCodes.load()
    void excise.securityCodeStats.load()
  }, [excise])
  // The literal types from "as const" let the picked value fit the tab state.
  const tabs = [
    { value: 'scanner', label: t.scanner, testId: 'codes-scanner' },
    { value: 'all', label: t.allCodes, testId: 'codes-all' },
    { value: 'statistics', label: t.statistics, testId: 'codes-statistics' },
  ] as const
  return (
    <ExcisePage
      ownScroll
      title={t.codes}
      onBack={close}
      menu={menu}
      below={<Tabs items={tabs} value={tab} onPick={show} />}
    >
      {tab === 'scanner' && <CodeCheck typed={typed} type={type} />}
      {tab === 'all' && <AllCodes codes={excise.securityCodes} />}
      {tab === 'statistics' && <CodeStatistics stats={excise.securityCodeStats} />}
    </ExcisePage>
  )
})
