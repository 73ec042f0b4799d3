/*
 * Asks a user who has reached the device limit which other session to end, or offers a forced
 * login where no other session is listed. The caller does the real work through the three `on...`
 * handlers, each of which gets `end` to close the sheet. Logging out and forcing both go through
 * `run`, which holds the busy flag and reports what is thrown. While it is busy, cancelling and a
 * second attempt have no handler.
 */
import { useState } from 'react'
import { deviceIcon } from '#classic/kit/deviceIcon.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { formatAge } from '#core/time/elapsed.ts'
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, InfoIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import DevicesIcon from '~icons/ic/baseline-devices'
import SyncProblemIcon from '~icons/ic/baseline-sync-problem'
import styles from './DeviceLimitModal.module.css'

import type { DeviceLimitInput } from './screens.ts'

/** In English alone, as the older login pages are. */
export default function DeviceLimitModal({ error, close, ...does }: ScreenProps<DeviceLimitInput>) {
  // Empty until a radio button is picked, and so long the logout button has no handler. A failed
  // attempt leaves the choice as it was, so he can try again or pick another.
  const [chosen, choose] = useState('')
  const [busy, setBusy] = useState(false)
  // With no session but the current one, or none at all, this is empty and the sheet shows the
  // stale session text instead of a list.
  const others = error.activeDevices.filter(({ isCurrent }) => !isCurrent)
  // Drops whatever the caller may pass to it, so the sheet closes without a result.
  const end = () => close()
  /** It stays busy when all goes well: the caller closes it and goes on. */
  const run = async (work: () => unknown, failed: string) => {
    setBusy(true)
    try {
      await work()
    } catch (reason) {
      // Without this a failed attempt would leave the radio buttons disabled and the sheet without
      // a way out, as it isn't dismissable.
      setBusy(false)
      snack(failed + thrownText(reason), { tone: 'error' })
    }
  }
  // `chosen` is read when the button is tapped. The button gets this handler just when `chosen`
  // isn't empty, so no empty id reaches the caller.
  const logOut = () => run(() => does.onLogoutDevice(chosen, end), 'Failed to logout device: ')
  // Undefined while busy, which leaves the link without a handler. The button for a stale session
  // then gets one that does nothing, so neither starts a second login.
  const force = busy ? undefined : () => run(() => does.onForceLogin(end), 'Failed to login: ')
  const cancel = busy ? undefined : () => does.onCancel(end)
  return (
    <div className={styles.sheet} data-testid="device-limit">
      <header className={styles.header}>
        <DevicesIcon />
        <div>
          <h2>Device Limit Reached</h2>
          <p>You're logged in on {error.maxDevices} devices</p>
        </div>
        <Tap className={styles.close} aria-label="Close" testId="device-limit-close" onTap={cancel}>
          <CloseIcon />
        </Tap>
      </header>
      <p className={styles.note} data-kind="info">
        <InfoIcon />
        {error.message ?? 'Maximum device limit reached. Please logout from another device to continue.'}
      </p>
      {others.length > 0 ? (
        <>
          <fieldset className={styles.devices} disabled={busy}>
            <legend>Select a device to logout:</legend>
            <div className={styles.list}>
              {others.map((device) => (
                <Device key={device.id} device={device} chosen={device.id === chosen} onChoose={choose} />
              ))}
            </div>
          </fieldset>
          <div className={styles.actions}>
            <CustomButton kind="outlined" label="Cancel" testId="device-limit-cancel" onTap={cancel} />
            <CustomButton
              label="Logout & Continue"
              busy={busy}
              testId="device-limit-logout"
              onTap={chosen ? logOut : undefined}
            />
          </div>
          <Tap className={styles.link} testId="device-limit-force" onTap={force}>
            Force login (logout oldest device automatically)
          </Tap>
        </>
      ) : (
        <>
          <div className={styles.note} data-kind="warn">
            <SyncProblemIcon />
            <div>
              <b>Session Sync Issue</b>
              <p>
                Your previous session on this device appears to be stale. Tap "Force Login" below to clear the old
                session and continue.
              </p>
            </div>
          </div>
          <CustomButton
            label="Clear Old Session & Login"
            busy={busy}
            testId="device-limit-force"
            onTap={force ?? (() => {})}
          />
          <Tap className={styles.link} testId="device-limit-cancel" onTap={cancel}>
            Cancel
          </Tap>
        </>
      )}
    </div>
  )
}

interface DeviceProps {
  device: DeviceSession
  chosen: boolean
  onChoose: (id: string) => void
}

/**
 * One row of the list. The radio buttons share one name and so form one group, but the parent's
 * `chosen` decides which is checked; the row keeps no state of its own.
 */
function Device({ device, chosen, onChoose }: DeviceProps) {
  const clock = useApp().get(ServerClock)
  const { id, deviceName, osName, osVersion, lastActiveAt } = device
  const Icon = deviceIcon(device)
  // The age is counted up to the time of `ServerClock`, not to a `Date` made here. A session
  // without a last activity says "Unknown" in place of an age.
  const age = lastActiveAt ? formatAge(lastActiveAt, 'short', { now: clock.now() }) : 'Unknown'
  return (
    <label className={styles.device}>
      <input
        type="radio"
        name="device"
        value={id}
        checked={chosen}
        data-testid={`device-limit-${id}`}
        onChange={() => onChoose(id)}
      />
      <Icon />
      <span className={styles.words}>
        <b data-lines="1">{deviceName}</b>
        {`${osName} ${osVersion} • ${age}`}
      </span>
    </label>
  )
}
