import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { TheftState } from '#classic/data/stock/theft/TheftState.ts'
import {
  ANOMALY_TYPES,
  type AnomalyType,
  SEVERITIES,
  type SeverityLevel,
} from '#classic/data/stock/theft/theftKinds.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { CheckedShieldIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { AnomalyCard } from './AnomalyCard.tsx'
import styles from './theft.module.css'
import { SYMBOLS } from './theftLooks.ts'
import { errorOf } from './theftWords.ts'

const typeOptions = (Object.keys(ANOMALY_TYPES) as AnomalyType[]).map((value) => ({
  value,
  label: `${SYMBOLS[value]} ${ANOMALY_TYPES[value]}`,
  testId: `theft-type-${value}`,
}))
const severityOptions = (Object.keys(SEVERITIES) as SeverityLevel[]).map((value) => ({
  value,
  label: SEVERITIES[value],
  testId: `theft-severity-${value}`,
}))

/** Closed without a choice, it changes nothing. */
async function filterBy<T extends string>(
  title: string,
  all: string,
  options: readonly { value: T; label: string; testId: string }[],
  set: (value: T | undefined) => void,
) {
  const picked = await choose<T | 'all'>({
    as: 'sheet',
    title,
    options: [{ value: 'all', label: all, testId: 'theft-filter-all' }, ...options],
  })
  if (picked) set(picked === 'all' ? undefined : picked)
}

export const AnomaliesTab = observer(function AnomaliesTab({ top }: { top: ReactNode }) {
  const theft = useApp().get(TheftState)
  const { type, severity, showsResolved, anomalies } = theft
  useEffect(() => {
    if (!anomalies.value && !anomalies.isLoading) void anomalies.load()
  }, [anomalies])
  return (
    <Page look="older" pad="12px 16px 16px" top={top} onRefresh={anomalies.load} testId="theft-anomalies">
      <div className={styles.filters}>
        <Chip
          label={type ? ANOMALY_TYPES[type] : 'All Types'}
          selected={type !== undefined}
          testId="theft-type"
          onTap={() => filterBy('Filter by Type', 'All Types', typeOptions, theft.setType)}
        />
        <Chip
          label={severity ? SEVERITIES[severity] : 'All Severity'}
          selected={severity !== undefined}
          testId="theft-severity"
          onTap={() => filterBy('Filter by Severity', 'All Severity', severityOptions, theft.setSeverity)}
        />
        <Chip
          label="Show Resolved"
          selected={showsResolved}
          testId="theft-resolved"
          onTap={() => theft.setShowsResolved(!showsResolved)}
        />
      </div>
      <LoadView
        of={anomalies}
        failed={errorOf(anomalies)}
        failedTestId="theft-anomalies-failed"
        isEmptyGood
        empty={
          <StateView
            look="older"
            icon={<CheckedShieldIcon width={64} height={64} color="var(--green-live)" />}
            title="No Anomalies Detected"
            text="All transactions look normal"
          />
        }
      >
        {(all) => (
          <div className={styles.page}>
            <StillRows ids={all.map(({ id }) => id)}>
              {all.map((one) => (
                <AnomalyCard key={one.id} anomaly={one} />
              ))}
            </StillRows>
          </div>
        )}
      </LoadView>
    </Page>
  )
})
