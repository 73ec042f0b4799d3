import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { Credentials } from '#core/server/ServerRequest.ts'

const DEVICES = '/api/notifications/devices'

/** Where a person's pushes go. */
export interface DeviceRegistration {
  readonly token: string
  readonly deviceId: string
  readonly appVersion: string
}

/** What the server can be asked about notifications. */
export class NotificationService {
  private readonly server: ApiClient

  constructor(app: App) {
    this.server = app.get(ApiClient)
  }

  /** Whether the server has kept the device, which only this very answer says. */
  async registerDevice({ token, deviceId, appVersion }: DeviceRegistration, generation: number): Promise<boolean> {
    // The server knows no other platform.
    const phone = { platform: 'android', device_name: 'Android Device', app_version: appVersion }
    const body = { token, device_id: deviceId, ...phone }
    const { success, message } = await this.server.post(DEVICES, { body, generation })
    return success && message === 'Device registered successfully'
  }

  async unregisterDevice(token: string, credentials: Credentials): Promise<boolean> {
    return (await this.server.delete(DEVICES, { body: { token }, credentials })).success
  }
}
