import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatAge } from '#classic/core/time/elapsed.ts'
import { deviceIcon } from '#classic/kit/deviceIcon.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { DevicesIcon, InfoIcon, LocationIcon, LogOutIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './devices.module.css'
import { SessionsState } from './SessionsState.ts'
import { systemOf } from './systemOf.ts'

export default observer(function MyDevicesScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const [state] = useState(() => new SessionsState(app))
  const { list, ending, others } = state
  useEffect(() => void list.load(), [list])
  const endOthers = async () => {
    const { length } = others
    const isSure = await confirm({
      title: 'Logout All Other Devices?',
      text: `Are you sure you want to logout from ${length} other device(s)?\n\nThose devices will need to login again to access the app.`,
      yes: 'Logout All',
      no: 'Cancel',
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    if (await state.endOthers()) SnackbarHelper.showSuccess(`${length} device(s) have been logged out`)
    else if (ending.error) SnackbarHelper.showError(`Failed to logout devices: ${ending.error}`)
  }
  return (
    <Page
      look="older"
      testId="my-devices"
      onRefresh={list.load}
      top={<CustomAppBar title="My Devices" onBack={() => close()} />}
    >
      <LoadView of={list} failed="Failed to load devices" saysWhy retry="Retry" retryTestId="devices-again">
        {({ sessions, maxDevices }) => (
          <div className={styles.page}>
            <Strip tone="good" icon={<InfoIcon aria-hidden="true" />}>
              <b className={styles.limit}>Device Limit</b>
              {`You can be logged in on up to ${maxDevices} devices at a time. Logout from a device to login on a new one.`}
            </Strip>
            <h2 className={styles.heading}>{`Active Sessions (${sessions.length}/${maxDevices})`}</h2>
            {sessions.length === 0 && (
              <StateView
                icon={<DevicesIcon width={40} height={40} />}
                title="No Active Sessions"
                text="You are not logged in on any devices."
              />
            )}
            {sessions.map((device) => (
              <Session key={device.id} state={state} device={device} />
            ))}
            {others.length > 0 && (
              <Button
                look="older"
                kind="outlined"
                danger
                icon={<LogOutIcon />}
                label="Logout All Other Devices"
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

const Session = observer(function Session({ state, device }: { state: SessionsState; device: DeviceSession }) {
  const now = useNow()
  const { deviceName: name, lastActiveAt, loginAt, loginLocation, ipAddress, appVersion } = device
  const isCurrent = device === state.current
  const Icon = deviceIcon(device)
  const end = async () => {
    const isSure = await confirm({
      title: 'Logout Device?',
      text: `Are you sure you want to logout from "${name}"?\n\nThis device will need to login again to access the app.`,
      yes: 'Logout',
      no: 'Cancel',
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    if (await state.end(device)) SnackbarHelper.showSuccess(`${name} has been logged out`)
    else if (state.ending.error) SnackbarHelper.showError(`Failed to logout device: ${state.ending.error}`)
  }
  const place = loginLocation || (ipAddress && `IP: ${ipAddress}`)
  return (
    <Card pad={14} line={isCurrent ? 'var(--green-live)' : undefined} testId={`session-${device.deviceId}`}>
      <Row
        inCard
        lead={
          <IconBox
            icon={<Icon aria-hidden="true" />}
            {...(isCurrent && { tone: 'var(--green-deep)', fill: 'var(--good-fill)' })}
          />
        }
        title={name}
        sub={[
          systemOf(device),
          isCurrent && <Tag key="this" tone="good" ink="var(--green-deep)" label="This Device" />,
        ]}
        trail={
          !isCurrent && (
            <IconButton
              label="Logout this device"
              tone="var(--red-deep)"
              icon={<LogOutIcon width={24} height={24} aria-hidden="true" />}
              testId="session-end"
              onTap={state.ending.busy ? undefined : end}
            />
          )
        }
      />
      <div className={styles.times}>
        <SideBySide min={120}>
          <p>
            Last active
            <b>
              {lastActiveAt ? formatAge(lastActiveAt, 'short', { now, older: { date: 'MMM d, yyyy' } }) : 'Unknown'}
            </b>
          </p>
          <p>
            Logged in
            <b>{loginAt ? formatDate(loginAt, "MMM d, yyyy 'at' h:mm a") : 'Unknown'}</b>
          </p>
        </SideBySide>
        {place && (
          <p className={styles.seen}>
            <LocationIcon width={14} height={14} aria-hidden="true" />
            {place}
          </p>
        )}
        {appVersion && <p>{`App v${appVersion}`}</p>}
      </div>
    </Card>
  )
})
