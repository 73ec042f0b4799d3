/*
 * Two buttons open the device limit sheet on sessions built here, one for each of its two layouts.
 * `device` turns an age in minutes into a session, and `show` wraps a list of sessions in the
 * error record that the sheet takes. The handlers sign nobody out: they call `end`, which closes
 * the sheet, save for one id that throws.
 */
import type { DeviceSession } from '#data/people/account/authRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { deviceLimitSheet } from './screens.ts'

const MINUTE_MS = 60_000

const device = (id: string, osName: string, deviceType: string, minutes: number, isCurrent = false): DeviceSession => ({
  id,
  deviceId: id,
  deviceName: `${osName} ${deviceType} at the counter of the shop on Main Road`,
  deviceType,
  osName,
  osVersion: '14',
  appVersion: '2.2.83',
  ipAddress: undefined,
  loginLocation: undefined,
  lastActiveAt: new Date(Date.now() - minutes * MINUTE_MS),
  loginAt: undefined,
  createdAt: undefined,
  isCurrent,
  isActive: true,
})
const here = device('here', 'Android', 'mobile', 0, true)
/**
 * None of these is the current session, so the sheet lists all five. The ages run from now to 90 *
 * 1440 minutes, which is 90 days.
 */
const others = [
  device('phone', 'Android', 'mobile', 0),
  device('tablet', 'iOS', 'tablet', 90),
  device('computer', 'Windows', 'desktop', 3 * 1440),
  device('other', '', 'web', 8 * 1440),
  device('old', 'Android', 'tablet', 90 * 1440),
]

export default function DeviceLimitGallery() {
  const show = (activeDevices: DeviceSession[]) =>
    open(deviceLimitSheet, {
      error: {
        error: 'device_limit_reached',
        message: 'Maximum device limit reached. Please logout from another device to continue.',
        activeDevices,
        maxDevices: 2,
      },
      onLogoutDevice: async (id, end) => {
        // The throw rejects the promise, so the sheet shows its error text, stays open and can be
        // used again.
        if (id === 'old') throw new Error('No connection')
        end()
      },
      onForceLogin: (end) => end(),
      onCancel: (end) => end(),
    })
  return (
    <main style={{ display: 'grid', gap: 12, padding: 16 }}>
      <Button label="Five other devices" testId="limit-devices" onTap={() => show([here, ...others])} />
      <Button label="Only an old session of this phone" testId="limit-stale" onTap={() => show([here])} />
    </main>
  )
}
