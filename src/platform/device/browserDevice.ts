import type { Locks } from '../locks/Locks.ts'
import type { Secrets } from '../secrets/Secrets.ts'
import type { Device } from './Device.ts'
import { describeBrowser } from './describeBrowser.ts'

/** Where it lies among the secrets. */
export const DEVICE_ID = 'device_id'

export function browserDevice(secrets: Secrets, locks: Locks): Device {
  // Two windows, or two calls, that find no id must end up with the same new one.
  const deviceId = () =>
    locks.exclusive(DEVICE_ID, async () => {
      const kept = await secrets.read(DEVICE_ID)
      if (kept && kept !== 'unknown') return kept
      const made = newDeviceId()
      await secrets.write(DEVICE_ID, made)
      return made
    })
  return {
    appVersion: __APP_VERSION__,
    appBuild: __APP_BUILD__,
    abiName: '',
    deviceId,
    info: async () => {
      const [id, browser] = await Promise.all([deviceId(), describeBrowser(navigator)])
      return { deviceId: id, deviceType: 'mobile', appVersion: __APP_VERSION__, ...browser }
    },
  }
}

function newDeviceId(): string {
  const microseconds = Math.trunc((performance.timeOrigin + performance.now()) * 1000)
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1))
  return `dev_${microseconds}_${random % 2 ** 20}`
}
