/*
 * Draws the finance page from the one FinanceMatrixState that the app holds. The chips set its
 * period, the refresh button and the page's own refresh ask for the figures again, and LoadView
 * follows whichever load stands in `dashboard` at the moment. The component is an observer, so a
 * new period or a replaced load redraws it. Once there are figures, they go down to MatrixView,
 * and a dismissed insight comes back up to the state by its id.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { MATRIX_PERIODS } from '#data/money/finance-matrix/MatrixPeriod.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { DownloadIcon, ErrorMarkIcon, RefreshIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { exportMatrix } from './exportMatrix.ts'
import { FinanceMatrixState } from './FinanceMatrixState.ts'
import { MatrixView } from './MatrixView.tsx'

export default observer(function FinanceMatrix({ close }: ScreenProps<object>) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Taken from the app and not made here, so the period and figures are still there when the page
  // is opened again. open() then decides whether they are too old to show.
  const state = app.get(FinanceMatrixState)
  // A function, not a value: the export asks it after its waits, when an answer read during this
  // render could be out of date.
  const isOnTop = useIsOnTop()
  const today = useToday()
  // biome-ignore lint/correctness/useExhaustiveDependencies: after midnight "Today" is another day
  useEffect(() => state.open(), [state, today])
  // One word serves as value, text key and test id: 'last_month' reads t.last_month and gives
  // "matrix-last_month". A new period therefore needs a text under the same name.
  const periods = MATRIX_PERIODS.map((value) => ({ value, label: t[value], testId: `matrix-${value}` }))
  const actions = (
    <>
      <IconButton
        label={common.refresh}
        icon={<RefreshIcon width={24} />}
        testId="matrix-refresh"
        onTap={state.refresh}
      />
      <IconButton
        label={t.exportReport}
        icon={<DownloadIcon width={24} />}
        testId="matrix-export"
        onTap={() => exportMatrix(app, state.period, isOnTop)}
      />
    </>
  )
  return (
    <Page
      pad="16px"
      title={t.financeMatrix}
      subtitle={t.everyShop}
      onBack={close}
      actions={actions}
      below={<ChoiceChips scroll label={t.period} items={periods} value={state.period} onPick={state.setPeriod} />}
      onRefresh={state.refresh}
    >
      <LoadView
        of={state.dashboard}
        failed={t.financeNotLoaded}
        saysWhy
        icon={<ErrorMarkIcon width={48} />}
        retry={common.retry}
        retryTestId="matrix-retry"
      >
        {(dashboard) => <MatrixView dashboard={dashboard} onDismiss={state.dismissInsight} />}
      </LoadView>
    </Page>
  )
})
