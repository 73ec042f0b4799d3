/*
 * Shows where the account is signed in, split in two: this device on a card of its own, the others
 * below it, each with a sign-out, and one button for all of them. SessionsState loads the list,
 * tells the current session from the rest and runs the sign-outs. Both kinds ask first and share
 * one `ending` action, so while one runs the other can't be started from here. The state loads the
 * list again after each call, so rows go away without this screen removing them.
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
import { ClockIcon, DevicesIcon, LogOutIcon, PhoneIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import styles from './devices.module.css'
import { SessionsState } from './SessionsState.ts'
import { systemOf } from './systemOf.ts'

export default observer(function LinkedDevicesScreen({ close }: ScreenProps<object>) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  const [state] = useState(() => new SessionsState(app))
  const older = useTexts(olderTexts)
  // `others` is worked out anew from the loaded list at each render, so the heading, the button
  // and the rows agree with each other.
  const { list, ending, others } = state
  // `void` drops the promise, because React takes what an effect returns for its clean-up
  // function. `list` stays the same object for the life of the state, so this loads on mount and
  // not on each render.
  useEffect(() => void list.load(), [list])
  // The number in the question is wording only: `state.endOthers` takes no ids. With three
  // sessions, this device among them, it asks about 2.
  const endOthers = async () => {
    const isSure = await confirm({
      as: 'sheet',
      icon: <LogOutIcon color="var(--red-deep)" />,
      title: t.askLogOutAll,
      text: t.logOutOthers(others.length),
      yes: t.logOutAll,
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    // Nothing has been sent up to here, so backing out costs nothing.
    if (!isSure) return
    // True can also mean that the call brought no success but the list loaded afterwards shows no
    // other device. Without true and without an error text, nothing is said.
    if (await state.endOthers()) SnackbarHelper.showSuccess(t.othersLoggedOut, 4000)
    else if (ending.error) SnackbarHelper.showError(ending.error)
  }
  return (
    <Page testId="linked-devices" onRefresh={list.load} title={t.linkedDevices} onBack={close}>
      <LoadView of={list} failed={t.devicesNotLoaded} saysWhy retry={older.tryAgain} retryTestId="devices-again">
        {({ maxDevices }) => (
          <div className={styles.page}>
            <Strip tone="good" icon={<DevicesIcon />}>
              <b className={styles.limit}>{t.deviceLimit}</b>
              {t.upToDevices(maxDevices)}
            </Strip>
            <h2 className={styles.heading}>{t.thisDeviceHeading}</h2>
            <ThisDevice of={state.current} />
            <div className={styles.heading}>
              <h2>{t.otherDevices(others.length)}</h2>
              {others.length > 0 && (
                <CustomButton
                  kind="text"
                  danger
                  label={t.logOutAll}
                  busy={ending.busy}
                  testId="devices-end-all"
                  onTap={endOthers}
                />
              )}
            </div>
            {others.length === 0 && (
              <StateView icon={<DevicesIcon width={40} />} title={t.noOtherDevices} text={t.onlyThisDevice} />
            )}
            {others.map((device) => (
              <OtherDevice key={device.id} state={state} device={device} />
            ))}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * `of` is undefined when neither the kept session id nor the server's mark fits a session. The
 * card is drawn all the same, with a plain phone icon, a general title and no system name, because
 * the device in one's hand is there in any case.
 */
function ThisDevice({ of }: { of: DeviceSession | undefined }) {
  const t = useTexts(peopleTexts)
  const Icon = of ? deviceIcon(of) : PhoneIcon
  return (
    <Card pad={14} line="var(--green-live)" testId="device-this">
      <Row
        inCard
        lead={<IconBox icon={<Icon />} tone="var(--green-deep)" fill="var(--good-fill)" />}
        title={of?.deviceName ?? t.thisDevice}
        sub={[
          of && systemOf(of),
          <span key="now" className={styles.active}>
            {t.activeNow}
          </span>,
        ]}
        side={<Tag tone="good" ink="var(--green-deep)" label={t.current} />}
      />
    </Card>
  )
}

/**
 * An observer because it reads `state.ending.busy`: while any sign-out runs, the button stays in
 * its place but has no tap handler, so a second one can't start beside it.
 */
const OtherDevice = observer(function OtherDevice({ state, device }: { state: SessionsState; device: DeviceSession }) {
  const t = useTexts(peopleTexts)
  const now = useNow()
  const { age } = useDates()
  const Icon = deviceIcon(device)
  // `||` and not `??`, so an empty name falls back too. The question, the button's label and the
  // message all use this one value.
  const name = device.deviceName || t.unknownDevice
  // The best sign of life comes first. If `lastActiveAt` is missing, the time of login stands in
  // for it under the same "last active" wording, then the time the session was created. With none
  // of the three the line is left out.
  const seen = device.lastActiveAt ?? device.loginAt ?? device.createdAt
  // `name` is held by this closure, so the message can still name the device after the reload has
  // taken its row away.
  const end = async () => {
    const isSure = await confirm({
      as: 'sheet',
      icon: <LogOutIcon color="var(--red-deep)" />,
      title: t.askLogOutDevice,
      text: t.logOutEndsSession(name),
      yes: t.logOut,
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    // Success is judged by the state, which also accepts a failed or lost answer if the reloaded
    // list no longer has this session's id.
    if (await state.end(device)) SnackbarHelper.showSuccess(t.loggedOut(name))
    else if (state.ending.error) SnackbarHelper.showError(state.ending.error)
  }
  // The test id is made from `deviceId`, while the sign-out and the React key go by the session's
  // `id`. The two are different fields and can't be swapped.
  return (
    <Card pad={14} testId={`device-${device.deviceId}`}>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} />}
        title={name}
        sub={[
          systemOf(device),
          seen && (
            <span key="seen" className={styles.seen}>
              <ClockIcon width={14} />
              {t.lastActive(age(seen, 'short', { now, older: { date: 'd/M/yyyy' } }))}
            </span>
          ),
        ]}
        trail={
          <IconButton
            label={t.logOutOf(name)}
            tone="var(--red-deep)"
            icon={<LogOutIcon width={24} />}
            testId="device-end"
            onTap={state.ending.busy ? undefined : end}
          />
        }
      />
    </Card>
  )
})
