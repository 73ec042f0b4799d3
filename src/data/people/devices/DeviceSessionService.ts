import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { readDeviceSessionsResponse } from '#data/people/account/authRecords.ts'
import { readDesktop, readDesktops } from './DesktopLink.ts'

/** The phones and computers on which the user is signed in. This phone's own sign-out is `LogoutService`. */
export class DeviceSessionService extends InApp {
  private readonly server = this.app.get(ApiClient)
  private readonly transport = this.app.get(ServerTransport)

  sessions = () => this.server.get('/api/auth/sessions', { read: objectOf(readDeviceSessionsResponse) })
  logoutSession = (id: string) => this.server.delete(apiPath`/api/auth/sessions/${id}`)
  logoutOtherDevices = () => this.server.delete('/api/auth/sessions?exclude_current=true')
  /** This phone too: its next call finds the session ended. */
  logoutAllDevices = () => this.server.delete('/api/auth/sessions')

  linkedDesktops = () => this.server.get('/api/auth/link/devices', { read: objectOf(readDesktops) })
  unlinkDesktop = (id: string) => this.server.delete(apiPath`/api/auth/link/devices/${id}`)

  /** Who asks to be let in with this QR code. `linkErrorCode` tells why it or `approveDesktopLink` failed. */
  previewDesktopLink = (qr: string) => this.link('preview', qr, objectOf(readDesktop))
  approveDesktopLink = (qr: string) => this.link('approve', qr, () => true)

  private link<T>(step: string, qr: string, read: (json: unknown) => T) {
    const request = { method: 'POST', path: `/api/auth/link/${step}`, json: { qr } } as const
    return serviceCall(this.transport, request, { success: [200, 201, 202, 204], read })
  }
}
