/*
 * Lists the anomalies, with chips to narrow them by type, by severity and by whether resolved ones
 * are shown. The choices live in `TheftState`, not in the component: a chip calls a setter there,
 * and as an observer the tab draws itself anew from what the state then holds. The list itself
 * goes through `LoadView`, which is given the views for a failed and an empty load. An empty list
 * counts as good news here.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import { ANOMALY_TYPES, type AnomalyType, SEVERITIES, type SeverityLevel } from '#data/stock/theft/theftKinds.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { CheckedShieldIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AnomalyCard } from './AnomalyCard.tsx'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { SYMBOLS } from './theftLooks.ts'
import { errorOf } from './theftWords.ts'

/** Closed without a choice, it changes nothing. */
async function filterBy<T extends string>(
  title: string,
  all: string,
  options: readonly { value: T; label: string; testId: string }[],
  set: (value: T | undefined) => void,
) {
  // `all` needs a value of its own, because an undefined pick already means that the sheet was
  // closed.
  const picked = await choose<T | 'all'>({
    as: 'sheet',
    title,
    options: [{ value: 'all', label: all, testId: 'theft-filter-all' }, ...options],
  })
  // Three outcomes: closed leaves the filter alone, `all` clears it with undefined, and anything
  // else becomes the filter.
  if (picked) set(picked === 'all' ? undefined : picked)
}

export const AnomaliesTab = observer(function AnomaliesTab({ top }: { top: ReactNode }) {
  const t = useTexts(theftTexts)
  const app = useApp()
  const theft = app.get(TheftState)
  // Read while drawing, so that MobX notes them and a changed filter or another list draws the tab
  // again.
  const { type, severity, showsResolved, anomalies } = theft
  // `Object.keys` gives plain strings, hence the cast. The table leads from the type to the key of
  // its text, so a new type needs a symbol and a text as well.
  const types = (Object.keys(ANOMALY_TYPES) as AnomalyType[]).map((value) => ({
    value,
    label: `${SYMBOLS[value]} ${t[ANOMALY_TYPES[value]]}`,
    testId: `theft-type-${value}`,
  }))
  const severities = (Object.keys(SEVERITIES) as SeverityLevel[]).map((value) => ({
    value,
    label: t[SEVERITIES[value]],
    testId: `theft-severity-${value}`,
  }))
  // Runs on opening and when the state hands out another `anomalies` object. A failed load doesn't
  // set it off again, as the object stays the same, so there is no endless retrying.
  useEffect(() => {
    // A list that is there or on its way is not asked for twice; pulling to refresh calls `load`
    // without this check.
    if (!anomalies.value && !anomalies.isLoading) void anomalies.load()
  }, [anomalies])
  return (
    <Page pad="12px 16px 16px" top={top} onRefresh={anomalies.load} testId="theft-anomalies">
      <div className={styles.filters}>
        <Chip
          label={type ? t[ANOMALY_TYPES[type]] : t.allTypes}
          selected={type !== undefined}
          testId="theft-type"
          onTap={() => filterBy(t.filterByType, t.allTypes, types, theft.setType)}
        />
        <Chip
          label={severity ? t[SEVERITIES[severity]] : t.allSeverity}
          selected={severity !== undefined}
          testId="theft-severity"
          onTap={() => filterBy(t.filterBySeverity, t.allSeverity, severities, theft.setSeverity)}
        />
        <Chip
          label={t.showResolved}
          selected={showsResolved}
          testId="theft-resolved"
          onTap={() => theft.setShowsResolved(!showsResolved)}
        />
      </div>
      <LoadView
        of={anomalies}
        failed={errorOf(app, anomalies)}
        failedTestId="theft-anomalies-failed"
        isEmptyGood
        empty={
          <StateView
            icon={<CheckedShieldIcon width={64} color="var(--green-live)" />}
            title={t.noAnomalies}
            text={t.inLastDays}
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
