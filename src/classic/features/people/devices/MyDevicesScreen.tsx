/*
 * Shows all sessions of the account in one list, this device included, with their times, place and
 * app version. The rows come in the order of the loaded answer; SessionsState tells which of them
 * is the current one, and that one is marked green and offers no sign-out. Signing out one device
 * or all others asks first, then goes through the state, which loads the list again so that the
 * page follows. Failures of a sign-out appear as a passing message, those of loading in place of
 * the list.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { deviceIcon } from '#classic/kit/deviceIcon.ts'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { DevicesIcon, InfoIcon, LocationIcon, LogOutIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import styles from './devices.module.css'
import { SessionsState } from './SessionsState.ts'
import { systemOf } from './systemOf.ts'

export default observer(function MyDevicesScreen({ close }: ScreenProps<object>) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Each opening of the screen gets a state and a list of its own; nothing here is shared with the
  // other page that uses the same class.
  const [state] = useState(() => new SessionsState(app))
  const { list, ending, others } = state
  // Loads once on mount, as `list` doesn't change during the life of the state. `void` keeps the
  // promise from being returned to React as a clean-up.
  useEffect(() => void list.load(), [list])
  const endOthers = async () => {
    // Taken before the sign-out, because afterwards `state.others` is empty and the message still
    // has to say how many went. With three sessions, this device among them, both the question and
    // the message say 2.
    const { length } = others
    const isSure = await confirm({
      title: t.askLogOutOthers,
      text: t.othersNeedLogin(length),
      yes: t.logOutAll,
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    // An error is shown only if the action has left one; `endOthers` may give undefined without a
    // text, and then the screen stays quiet.
    if (await state.endOthers()) SnackbarHelper.showSuccess(t.devicesLoggedOut(length))
    else if (ending.error) SnackbarHelper.showError(ending.error)
  }
  // The heading counts `sessions`, this device included, so it is one higher than the number in
  // the sign-out question when the current session is known. An empty list shows a notice, and the
  // button for all others is gone with it, since `others` is drawn from the same list.
  return (
    <Page testId="my-devices" onRefresh={list.load} title={t.myDevices} onBack={close}>
      <LoadView of={list} failed={t.devicesNotLoaded} saysWhy retry={common.retry} retryTestId="devices-again">
        {({ sessions, maxDevices }) => (
          <div className={styles.page}>
            <Strip tone="good" icon={<InfoIcon />}>
              <b className={styles.limit}>{t.deviceLimit}</b>
              {t.upToDevicesLogOut(maxDevices)}
            </Strip>
            <h2 className={styles.heading}>{t.activeSessions(sessions.length, maxDevices)}</h2>
            {sessions.length === 0 && (
              <StateView icon={<DevicesIcon width={40} />} title={t.noSessions} text={t.notLoggedInAnywhere} />
            )}
            {sessions.map((device) => (
              <Session key={device.id} state={state} device={device} />
            ))}
            {others.length > 0 && (
              <CustomButton
                kind="outlined"
                danger
                icon={<LogOutIcon />}
                label={t.logOutAllOthers}
                busy={ending.busy}
                testId="devices-end-all"
                onTap={endOthers}
              />
            )}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * One session with its details. It observes the state because `current` and `ending.busy` can
 * change while the row stays in place.
 */
const Session = observer(function Session({ state, device }: { state: SessionsState; device: DeviceSession }) {
  const t = useTexts(peopleTexts)
  const older = useTexts(olderTexts)
  // The age below is counted up to this moment, so the row follows the hook's clock instead of
  // reading its own.
  const now = useNow()
  const { date, age } = useDates()
  const { deviceName: name, lastActiveAt, loginAt, loginLocation, ipAddress, appVersion } = device
  // Compares the objects, not their ids: `current` is found in the same loaded list that this row
  // comes from. A copy of the device passed in here would not match, and the phone would offer to
  // sign itself out. If the state finds no current session, no row is marked and each one gets the
  // button.
  const isCurrent = device === state.current
  const Icon = deviceIcon(device)
  // Reached from rows other than the current one. The button is still drawn while a sign-out runs,
  // but it has no handler then.
  const end = async () => {
    const isSure = await confirm({
      title: t.askLogOutDevice,
      text: t.logOutNeedsLogin(name),
      yes: t.logOut,
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    // Up to here nothing has changed, neither on the server nor in the list.
    if (!isSure) return
    // The state has already reloaded the list by now, so the row may be gone; the message takes
    // the name from this closure.
    if (await state.end(device)) SnackbarHelper.showSuccess(t.loggedOut(name))
    else if (state.ending.error) SnackbarHelper.showError(state.ending.error)
  }
  // A named place wins, and the IP address stands in where there is none. `||` lets an empty
  // string count as missing. With 'Bengaluru, Karnataka' the address isn't shown; with neither,
  // `place` is falsy and the whole line is left out.
  const place = loginLocation || (ipAddress && `IP: ${ipAddress}`)
  // Spreading `false` adds no props, so other rows keep the icon box's own colours. Last activity
  // is told as an age, with a date for older times, and the login as a full date and time; the
  // quotes around 'at' in that pattern make it print as a word instead of being read as format
  // letters. A missing time becomes the word for unknown.
  return (
    <Card pad={14} line={isCurrent ? 'var(--green-live)' : undefined} testId={`session-${device.deviceId}`}>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} {...(isCurrent && { tone: 'var(--green-deep)', fill: 'var(--good-fill)' })} />}
        title={name}
        sub={[
          systemOf(device),
          isCurrent && <Tag key="this" tone="good" ink="var(--green-deep)" label={t.thisDevice} />,
        ]}
        trail={
          !isCurrent && (
            <IconButton
              label={t.logOutThis}
              tone="var(--red-deep)"
              icon={<LogOutIcon width={24} />}
              testId="session-end"
              onTap={state.ending.busy ? undefined : end}
            />
          )
        }
      />
      <div className={styles.times}>
        <SideBySide min={120}>
          <p>
            {t.lastSeen}
            <b>{lastActiveAt ? age(lastActiveAt, 'short', { now, older: { date: 'MMM d, yyyy' } }) : older.unknown}</b>
          </p>
          <p>
            {t.loggedIn}
            <b>{loginAt ? date(loginAt, "MMM d, yyyy 'at' h:mm a") : older.unknown}</b>
          </p>
        </SideBySide>
        {place && (
          <p className={styles.seen}>
            <LocationIcon width={14} />
            {place}
          </p>
        )}
        {appVersion && <p>{t.appVersion(appVersion)}</p>}
      </div>
    </Card>
  )
})
