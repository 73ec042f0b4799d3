import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatAge } from '#classic/core/time/elapsed.ts'
import { deviceIcon } from '#classic/kit/deviceIcon.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ClockIcon, DevicesIcon, LogOutIcon, PhoneIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './devices.module.css'
import { SessionsState } from './SessionsState.ts'
import { systemOf } from './systemOf.ts'

export default observer(function LinkedDevicesScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const [state] = useState(() => new SessionsState(app))
  const { list, ending, others } = state
  useEffect(() => void list.load(), [list])
  const endOthers = async () => {
    const isSure = await confirm({
      as: 'sheet',
      icon: <LogOutIcon color="var(--red-deep)" aria-hidden="true" />,
      title: 'Logout All Devices?',
      text: `This will logout ${others.length} other device(s).\n\nYou will remain logged in on this device.`,
      yes: 'Logout All',
      no: 'Cancel',
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    if (await state.endOthers()) SnackbarHelper.showSuccess('All other devices have been logged out', 4000)
    else if (ending.error) SnackbarHelper.showError(ending.error)
  }
  return (
    <Page
      look="older"
      testId="linked-devices"
      onRefresh={list.load}
      top={<CustomAppBar title="Linked Devices" onBack={() => close()} />}
    >
      <LoadView of={list} failed="Failed to load devices" saysWhy retry="Try Again" retryTestId="devices-again">
        {({ maxDevices }) => (
          <div className={styles.page}>
            <Strip tone="good" icon={<DevicesIcon aria-hidden="true" />}>
              <b className={styles.limit}>Device Limit</b>
              {`You can be logged in on up to ${maxDevices} devices at a time.`}
            </Strip>
            <h2 className={styles.heading}>THIS DEVICE</h2>
            <ThisDevice of={state.current} />
            <div className={styles.heading}>
              <h2>{`OTHER DEVICES (${others.length})`}</h2>
              {others.length > 0 && (
                <Button
                  look="older"
                  kind="text"
                  danger
                  label="Logout All"
                  busy={ending.busy}
                  testId="devices-end-all"
                  onTap={endOthers}
                />
              )}
            </div>
            {others.length === 0 && (
              <StateView
                icon={<DevicesIcon width={40} height={40} />}
                title="No other devices"
                text={'You are only logged in on this device.\nLogin from another device to see it here.'}
              />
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

function ThisDevice({ of }: { of: DeviceSession | undefined }) {
  const Icon = of ? deviceIcon(of) : PhoneIcon
  return (
    <Card pad={14} line="var(--green-live)" testId="device-this">
      <Row
        inCard
        lead={<IconBox icon={<Icon aria-hidden="true" />} tone="var(--green-deep)" fill="var(--good-fill)" />}
        title={of?.deviceName ?? 'This Device'}
        sub={[
          of && systemOf(of),
          <span key="now" className={styles.active}>
            Active now
          </span>,
        ]}
        side={<Tag tone="good" ink="var(--green-deep)" label="Current" />}
      />
    </Card>
  )
}

const OtherDevice = observer(function OtherDevice({ state, device }: { state: SessionsState; device: DeviceSession }) {
  const now = useNow()
  const Icon = deviceIcon(device)
  const name = device.deviceName || 'Unknown Device'
  const seen = device.lastActiveAt ?? device.loginAt ?? device.createdAt
  const end = async () => {
    const isSure = await confirm({
      as: 'sheet',
      icon: <LogOutIcon color="var(--red-deep)" aria-hidden="true" />,
      title: 'Logout Device?',
      text: `Are you sure you want to logout "${name}"?\n\nThis will end the session on that device.`,
      yes: 'Logout',
      no: 'Cancel',
      danger: true,
      yesTestId: 'devices-end-yes',
    })
    if (!isSure) return
    if (await state.end(device)) SnackbarHelper.showSuccess(`${name} has been logged out`)
    else if (state.ending.error) SnackbarHelper.showError(state.ending.error)
  }
  return (
    <Card pad={14} testId={`device-${device.deviceId}`}>
      <Row
        inCard
        lead={<IconBox icon={<Icon aria-hidden="true" />} />}
        title={name}
        sub={[
          systemOf(device),
          seen && (
            <span key="seen" className={styles.seen}>
              <ClockIcon width={14} height={14} aria-hidden="true" />
              {`Last active: ${formatAge(seen, 'short', { now, older: { date: 'd/M/yyyy' } })}`}
            </span>
          ),
        ]}
        trail={
          <IconButton
            label={`Logout ${name}`}
            tone="var(--red-deep)"
            icon={<LogOutIcon width={24} height={24} aria-hidden="true" />}
            testId="device-end"
            onTap={state.ending.busy ? undefined : end}
          />
        }
      />
    </Card>
  )
})
