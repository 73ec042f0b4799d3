/*
 * Lists the notifications held in the shared NotificationState under day headings, with a category
 * filter, an unread-only switch and a button that marks all as read. The screen and its list both
 * observe that state: taps call its methods or markAllRead, and the changed state redraws them.
 * The list part picks between waiting, retry, empty and filled views, and only the filled one
 * builds rows, inside a virtual scroller.
 */
import { observer } from 'mobx-react-lite'
import { type ReactElement, useEffect, useRef } from 'react'
import { Virtualizer } from 'virtua'
import { Page } from '#classic/kit/layout/Page.tsx'
import { formatAge } from '#core/time/elapsed.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { FilterChipRow } from '#kit/controls/ChoiceChips.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BellOffIcon, DoubleTickIcon, OpenMailIcon, SettingsIcon, UnreadMailIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState, ModernRetryWidget } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import type { AppNotification } from './AppNotification.ts'
import { notificationPreferencesScreen } from './doors.ts'
import { NotificationRow } from './NotificationRow.tsx'
import { NotificationState } from './NotificationState.ts'
import { markAllRead } from './notificationActions.ts'
import { dayGroupLabel, type NotificationCategory } from './notificationRules.ts'
import styles from './notifications.module.css'

/**
 * The empty value stands for no filter, and its chip gets the test id notifications-all, while
 * 'sales' gives notifications-sales. The satisfies clause makes a value that is no
 * NotificationCategory a type error.
 */
const FILTERS = (
  [
    ['', 'All'],
    ['sales', 'Sales'],
    ['inventory', 'Inventory'],
    ['finance', 'Finance'],
    ['audit', 'Audit'],
    ['theft', 'Security'],
    ['system', 'System'],
  ] as const satisfies readonly (readonly [NotificationCategory | '', string])[]
).map(([value, label]) => ({ value, label, testId: `notifications-${value || 'all'}` }))

/**
 * A first guess at the size of an item. The scroller measures headings and rows once they are
 * drawn, so this need only be near.
 */
const ROW_PX = 130

export default observer(function NotificationsCenter({ close }: ScreenProps<object>) {
  const app = useApp()
  const state = app.get(NotificationState)
  // React takes what show() returns as the cleanup of this effect, so it must be a function or
  // nothing, never a promise.
  useEffect(() => state.show(), [state])
  const { showsOnlyUnread, visibleUnread } = state
  const Envelope = showsOnlyUnread ? UnreadMailIcon : OpenMailIcon
  return (
    <Page
      ownScroll
      testId="notifications"
      title={
        <span className={styles.heading}>
          Notifications
          <CountBadge n={visibleUnread} fill="var(--accent)" testId="notifications-count" />
        </span>
      }
      onBack={close}
      actions={
        <>
          <IconButton
            label={showsOnlyUnread ? 'Show all' : 'Show unread only'}
            icon={<Envelope />}
            tone={showsOnlyUnread ? 'var(--accent)' : undefined}
            aria-pressed={showsOnlyUnread}
            haptic="light"
            testId="notifications-unread"
            onTap={state.toggleUnread}
          />
          <IconButton
            label="Notification settings"
            icon={<SettingsIcon />}
            haptic="light"
            testId="notifications-settings"
            onTap={() => open(notificationPreferencesScreen)}
          />
        </>
      }
    >
      <div className={styles.filters}>
        {visibleUnread > 0 && (
          <CustomButton
            kind="text"
            label="Mark all as read"
            icon={<DoubleTickIcon />}
            haptic="medium"
            testId="notifications-read-all"
            onTap={() => markAllRead(app)}
          />
        )}
        <FilterChipRow
          label="Category"
          items={FILTERS}
          value={state.filter ?? ''}
          onPick={(value) => state.pick((value as NotificationCategory) || undefined)}
        />
      </div>
      <List state={state} />
    </Page>
  )
})

/**
 * One now serves the whole render, so day headings and the ages in the rows are reckoned from the
 * same moment.
 */
const List = observer(function List({ state }: { state: NotificationState }) {
  const now = useNow()
  const scroller = useRef<HTMLDivElement>(null)
  const { page, filter } = state
  // An old list without a row can't say that all is well.
  if (page.hasFailed && state.listed.length === 0) {
    // A retry can run while the failure is still noted, and then the waiting view takes the place
    // of the button. A failed load with rows at hand goes on to LoadView instead.
    return page.isLoading ? (
      <Waiting />
    ) : (
      <ModernRetryWidget
        title="Something went wrong"
        subtitle={'Unable to load notifications.\nPlease try again.'}
        testId="notifications-again"
        onRetry={page.load}
      />
    )
  }
  return (
    <LoadView of={page}>
      {() =>
        state.listed.length === 0 ? (
          <Nothing isFiltered={filter !== undefined} />
        ) : (
          // Another filter begins at its top.
          <div key={filter} ref={scroller} className={styles.list} data-testid="notifications-list">
            <Virtualizer scrollRef={scroller} item={TappableRow} itemSize={ROW_PX}>
              {entriesOf(state.listed, now)}
            </Virtualizer>
          </div>
        )
      }
    </LoadView>
  )
})

/**
 * Only a chosen category counts as filtered. With unread-only on and no category, an empty list
 * says "All caught up!".
 */
const Nothing = ({ isFiltered }: { isFiltered: boolean }) => (
  <ModernEmptyState
    icon={<BellOffIcon />}
    title={isFiltered ? 'Is shreni me kuchh nahi' : 'All caught up!'}
    text={
      isFiltered
        ? 'Is filter par abhi koi notification nahi hai.\nDoosri shreni ya "All" dekhiye.'
        : "You have no notifications right now.\nWe'll let you know when something arrives."
    }
    testId="notifications-none"
  />
)

/** Each day once, whatever the order of the list. */
function entriesOf(notifications: readonly AppNotification[], now: Date): ReactElement[] {
  // Groups come in the order in which their label first turns up, as nothing sorts here: today,
  // yesterday, today gives Today with two rows, then Yesterday with one.
  const days = Map.groupBy(notifications, ({ createdAt }) => dayGroupLabel(createdAt, now))
  // Headings and rows lie side by side in one flat array, since the scroller treats each child as
  // an item. A row without an id gets a key from its day and place, such as "Today 2".
  return [...days].flatMap(([day, ofDay]) => [
    <h2 key={day} className={styles.day}>
      {day}
    </h2>,
    ...ofDay.map((one, at) => (
      <div key={one.id || `${day} ${at}`} className={styles.entry}>
        <NotificationRow of={one} age={formatAge(one.createdAt, 'short', { now })} />
      </div>
    )),
  ])
}
