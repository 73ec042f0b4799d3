/*
 * Shows the alerts in a sheet, where they can be dismissed one by one or all marked as read. The
 * list belongs to the shared TheftState, which the bell reads as well, so both follow the same
 * data. The sheet starts no load when it opens; it shows whatever state the alerts are in, be it a
 * list, an empty one or a failure.
 */
import { observer } from 'mobx-react-lite'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BellOffIcon, CloseIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useStill } from '#kit/touch/useStill.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { ALERT_TONES, SYMBOLS } from './theftLooks.ts'
import { errorOf } from './theftWords.ts'

export const showAlerts = (): Promise<void> =>
  showSheet(() => <Alerts />, { heights: [0.5, 0.7, 0.95], start: 1, testId: 'theft-alerts' })

/** What fails stays in the list. */
const Alerts = observer(function Alerts() {
  const t = useTexts(theftTexts)
  const app = useApp()
  const theft = app.get(TheftState)
  const { alerts } = theft
  // Gets the ids in list order, or an empty list while nothing is loaded. Until the rows are
  // still, the dismiss buttons have no handler; otherwise a quick second tap could dismiss the
  // alert that has just moved up into the place of the first.
  const isStill = useStill(alerts.value?.map(({ id }) => id) ?? [])
  // markAllAlertsRead is passed on bare and so must be bound, while dismissAlert is wrapped to
  // give it the id of its row.
  return (
    <div className={styles.page}>
      <SheetHead
        title={t.alerts}
        beside={
          <CustomButton kind="text" label={t.markAllRead} testId="theft-read-all" onTap={theft.markAllAlertsRead} />
        }
      />
      <LoadView
        of={alerts}
        failed={errorOf(app, alerts)}
        isEmptyGood
        empty={<StateView icon={<BellOffIcon width={48} />} title={t.noUnread} />}
      >
        {(all) =>
          all.map(({ id, priority, anomalyType, title, message }) => (
            <div
              key={id}
              className={styles.alert}
              style={{ borderInlineStartColor: ALERT_TONES[priority] }}
              data-testid={`theft-alert-${id}`}
            >
              <i aria-hidden="true">{SYMBOLS[anomalyType]}</i>
              <div>
                <b>{title}</b>
                <p className={styles.text} data-lines="4">
                  {message}
                </p>
              </div>
              <IconButton
                label={t.dismissOne(title)}
                icon={<CloseIcon width={16} />}
                testId={`theft-alert-${id}-dismiss`}
                onTap={isStill ? () => theft.dismissAlert(id) : undefined}
              />
            </div>
          ))
        }
      </LoadView>
    </div>
  )
})
