import type { App } from '#core/App.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readDeviceSessionsResponse } from '#data/account/authRecords.ts'

/** The phones on which the user is signed in. This phone's own sign-out is `LogoutService`. */
export class DeviceSessionService {
  private readonly server: ApiClient

  constructor(app: App) {
    this.server = app.get(ApiClient)
  }

  sessions = () => this.server.get('/api/auth/sessions', { read: objectOf(readDeviceSessionsResponse) })
  logoutSession = (id: string) => this.server.delete(apiPath`/api/auth/sessions/${id}`)
  logoutOtherDevices = () => this.server.delete('/api/auth/sessions?exclude_current=true')
  /** This phone too: its next call finds the session ended. */
  logoutAllDevices = () => this.server.delete('/api/auth/sessions')
}
