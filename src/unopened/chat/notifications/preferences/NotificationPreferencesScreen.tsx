/*
 * Edits the user's notification preferences: channels, categories, daily reminders and quiet
 * hours. One PreferencesState, made for each opening of the screen, loads the stored record and
 * collects the changes. The sections get that record to show and send each edit back through the
 * state's methods, and the screen redraws from the result. While there are changes, a save button
 * appears, and leaving first asks whether to keep them.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { askTime } from '#classic/kit/dates/askTime.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatClock12h, formatClock24h } from '#core/time/clockText.ts'
import { PrimaryButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { CheckIcon, MoonIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { ModernRetryWidget, StateView } from '#kit/layout/StateView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useLayerWork } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import type { NotificationPreferences, ReminderSettings } from '#unopened/chat/notifications/NotificationPreferences.ts'
import { readable, tint } from '../notificationLook.ts'
import { PreferencesState } from './PreferencesState.ts'
import { CATEGORIES, CHANNELS, channelsOf, reminderLook, Tile } from './preferenceLooks.tsx'
import styles from './preferences.module.css'
import { repeatSummary, timeOf } from './reminderWords.ts'
import { askDays, showCategoryChannels, showEnd } from './sheets.tsx'

const NOT_ALLOWED =
  'Notification permission nahi mili. Browser me address bar ke lock icon → Notifications → Allow karke dobara koshish karein.'

export default observer(function NotificationPreferencesScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { haptics } = app.platform
  // The initialiser runs only on the first render, so later renders keep the same state and the
  // edits in it.
  const [state] = useState(() => new PreferencesState(app))
  const { stored, saving, record, hasChanges } = state
  // void drops the promise, because React accepts only a cleanup function or nothing from an
  // effect.
  useEffect(() => void stored.load(), [stored])
  const save = async () => {
    haptics.medium()
    const isSaved = await state.save()
    // Three outcomes: true celebrates, false shows the error, and undefined stays silent. The
    // screen stays open after each.
    if (isSaved) haptics.heavy()
    if (isSaved) await showEnd('Settings Saved', 'Your notification preferences have been updated')
    else if (isSaved === false) await showEnd('Error', saving.error, true)
  }
  const leave = async () => {
    haptics.light()
    // Read from the state at the moment of the tap, not from the value this render took.
    if (!state.hasChanges) return close()
    const wanted = await confirm({
      as: 'sheet',
      icon: <WarningIcon color="var(--orange)" />,
      title: 'Unsaved Changes',
      text: 'Do you want to save your changes?',
      yes: 'Save',
      no: 'Discard',
      dangerNo: true,
      yesTestId: 'leave-save',
      noTestId: 'leave-discard',
    })
    // Closing the sheet without an answer keeps the screen and its changes.
    if (wanted === undefined) return
    // Discarding makes isSaved false as well, without saving, so the next line also checks wanted
    // to tell it from a failed save.
    const isSaved = wanted && (await state.saveAll())
    if (isSaved === false && wanted) await showEnd('Error', saving.error, true)
    else if (!wanted || !state.hasChanges) close()
  }
  // With nothing to save, back is left to its usual handling. The button in the page's header goes
  // through leave either way, and closes at once when there are no changes.
  useBack(hasChanges ? leave : undefined)
  useLayerWork(useWork(() => ({ hasChanges })))
  return (
    <Page
      testId="notification-preferences"
      title="Notifications"
      backTestId="preferences-back"
      onBack={leave}
      bottom={
        hasChanges && (
          <PageFoot>
            <PrimaryButton
              label="Save Changes"
              icon={<CheckIcon />}
              busy={saving.busy}
              testId="preferences-save"
              onTap={save}
            />
          </PageFoot>
        )
      }
    >
      {record ? (
        <Sections state={state} record={record} />
      ) : stored.hasFailed && !stored.isLoading ? (
        <ModernRetryWidget title="Something went wrong" testId="preferences-again" onRetry={stored.load} />
      ) : (
        <StateView icon={<Ring />} text="Loading settings..." />
      )}
    </Page>
  )
})

interface Props {
  state: PreferencesState
  record: NotificationPreferences
}

/**
 * A plain component, like Categories, Reminder and QuietHours: MobX does not track what they read
 * inside the record, so they follow a change only when the observing screen above redraws them.
 */
const Sections = (props: Props) => (
  <div className={styles.sections}>
    <h2>Notification Channels</h2>
    <Channels {...props} />
    <h2>Category Settings</h2>
    <Categories {...props} />
    <h2>Daily Reminders</h2>
    <p>Set times to receive alerts for important tasks</p>
    {props.record.reminders.map((reminder, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a reminder has its place, and may have no id
      <Reminder key={at} state={props.state} of={reminder} at={at} />
    ))}
    <h2>Quiet Hours</h2>
    <QuietHours {...props} />
  </div>
)

/**
 * An observer of its own because it reads enabling.busy, which locks the push switch while
 * permission is being sought.
 */
const Channels = observer(function Channels({ state, record }: Props) {
  const change = async (channel: (typeof CHANNELS)[number]['channel'], isOn: boolean) => {
    // Only turning push on needs the browser's permission. Turning it off, and both ways for the
    // other channels, is a plain change.
    if (channel !== 'push' || !isOn) return state.changeChannel(channel, isOn)
    // Only false brings the warning; undefined passes without a word.
    if ((await state.enablePush()) === false) SnackbarHelper.showWarning(NOT_ALLOWED, 6000)
  }
  return (
    <Card pad={0}>
      <div className={styles.rows}>
        {CHANNELS.map(({ channel, short, sub, ...look }) => (
          <SwitchRow
            key={channel}
            icon={<Tile {...look} />}
            label={`${short} Notifications`}
            sub={sub}
            isOn={record.channels[channel]}
            disabled={channel === 'push' && state.enabling.busy}
            testId={`channel-${channel}`}
            onChange={(isOn) => change(channel, isOn)}
          />
        ))}
      </div>
    </Card>
  )
})

function Categories({ state, record }: Props) {
  const { haptics } = useApp().platform
  return (
    <Card pad={0}>
      <div className={styles.rows}>
        {CATEGORIES.map((look) => {
          const { key, name, sub } = look
          const active = channelsOf(record, key)
          // A category without channels gets a grey "0 active" tag, while its tile keeps its own
          // colour.
          const colour = active.size > 0 ? look.colour : 'var(--ink-soft)'
          const show = () => {
            haptics.selection()
            // The sheet starts from the channels active now and reports changes straight to the
            // state, so they wait for a save like the rest. changeChannel is passed without its
            // object and must be bound to it.
            return showCategoryChannels({ of: look, first: active, onChange: state.changeChannel })
          }
          return (
            <Row
              key={key}
              chevron
              lead={<Tile Icon={look.Icon} colour={look.colour} />}
              title={name}
              sub={sub}
              side={<Tag label={`${active.size} active`} ink={readable(colour)} fill={tint(colour)} />}
              testId={`category-${key}`}
              onTap={show}
            />
          )
        })}
      </div>
    </Card>
  )
}

/**
 * Stored times are text, so they are parsed and written anew as a 24-hour clock before the dialog
 * opens. Callers treat an empty result as no choice and change nothing.
 */
const ask = (title: string, time: string, colour: string) =>
  askTime({ title, time: formatClock24h(timeOf(time)), accent: readable(colour) })

interface ChoiceProps {
  label: string
  value: string
  testId: string
  onTap: () => unknown
}

function Choice({ onTap, label, value, testId }: ChoiceProps) {
  const { haptics } = useApp().platform
  // Returns what onTap returns, so a promise from an async picker reaches the card.
  const tap = () => {
    haptics.selection()
    return onTap()
  }
  return (
    <Card pad={10} fill="var(--page)" testId={testId} onTap={tap}>
      <Row inCard title={<b>{value}</b>} sub={label} />
    </Card>
  )
}

/**
 * Edits go by the reminder's place in the list, so at must be its index in the state's own order.
 * Time and days can be picked only while the reminder is on; turning it off just hides them here.
 */
function Reminder({ state, of, at }: { state: PreferencesState; of: ReminderSettings; at: number }) {
  const look = reminderLook(of.category)
  const pickTime = async () => {
    const time = await ask('Set Alert Time', of.time, look.colour)
    // Sends only the field that was picked, as the days and the switch below do.
    if (time) state.changeReminder(at, { time })
  }
  const pickDays = async () => {
    const days = await askDays(of.days, look.colour)
    if (days) state.changeReminder(at, { days })
  }
  return (
    <Card pad={0}>
      <SwitchRow
        icon={<Tile {...look} />}
        label={of.name}
        sub={of.description}
        isOn={of.enabled}
        testId={`reminder-${of.id}`}
        onChange={(enabled) => state.changeReminder(at, { enabled })}
      />
      {of.enabled && (
        <div className={styles.choices}>
          <SideBySide>
            <Choice
              label="Alert Time"
              value={formatClock12h(timeOf(of.time))}
              testId={`reminder-${of.id}-time`}
              onTap={pickTime}
            />
            <Choice label="Repeat" value={repeatSummary(of.days)} testId={`reminder-${of.id}-days`} onTap={pickDays} />
          </SideBySide>
        </div>
      )}
    </Card>
  )
}

const INDIGO = 'var(--indigo)'

function QuietHours({ state, record }: Props) {
  // The defaults are for display and for opening the pickers. Turning quiet hours on with no
  // stored times shows 22:00 and 07:00, yet the change sent holds only quietHoursEnabled.
  const { quietHoursEnabled, quietHoursStart = '22:00', quietHoursEnd = '07:00' } = record
  const pickStart = async () => {
    const time = await ask('Start Time', quietHoursStart, INDIGO)
    if (time) state.change({ quietHoursStart: time })
  }
  // Start and end are picked and sent separately, and nothing here compares them: an end before
  // the start is accepted, as in the default pair, which runs past midnight.
  const pickEnd = async () => {
    const time = await ask('End Time', quietHoursEnd, INDIGO)
    if (time) state.change({ quietHoursEnd: time })
  }
  return (
    <Card pad={0}>
      <SwitchRow
        icon={<Tile Icon={MoonIcon} colour={INDIGO} />}
        label="Do Not Disturb"
        sub="Pause notifications during set hours"
        isOn={quietHoursEnabled}
        testId="quiet-hours"
        onChange={(isOn) => state.change({ quietHoursEnabled: isOn })}
      />
      {quietHoursEnabled && (
        <div className={styles.choices}>
          <SideBySide>
            <Choice
              label="From"
              value={formatClock12h(timeOf(quietHoursStart))}
              testId="quiet-from"
              onTap={pickStart}
            />
            <Choice label="To" value={formatClock12h(timeOf(quietHoursEnd))} testId="quiet-to" onTap={pickEnd} />
          </SideBySide>
        </div>
      )}
    </Card>
  )
}
