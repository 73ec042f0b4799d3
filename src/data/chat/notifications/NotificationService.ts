import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ReadAnswer } from '#core/server/parseApiResponse.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { LastCall } from '#data/people/account/LogoutService.ts'

const ROOT = '/api/notifications'
const DEVICES = `${ROOT}/devices`
const PREFERENCES = `${ROOT}/preferences`

/** Where a person's pushes go. */
export interface DeviceRegistration {
  readonly token: string
  readonly deviceId: string
  readonly appVersion: string
}

/** By which one page is asked for. */
export interface NotificationQuery {
  /** A category or a type. */
  readonly type?: string | undefined
  readonly unreadOnly?: true | undefined
  readonly limit: number
  readonly offset: number
}

/**
 * What the server can be asked about notifications. It comes with every start, because of the pushes: whoever asks for
 * records brings their readers.
 */
export class NotificationService extends InApp {
  private readonly server = this.app.get(ApiClient)
  private readonly transport = this.app.get(ServerTransport)

  /** Whether the server has kept the device, which only this very answer says. */
  async registerDevice({ token, deviceId, appVersion }: DeviceRegistration, generation: number): Promise<boolean> {
    // The server knows no other platform.
    const phone = { platform: 'android', device_name: 'Android Device', app_version: appVersion }
    const json = { token, device_id: deviceId, ...phone }
    const reply = await this.transport.send({ method: 'POST', path: DEVICES, json, generation })
    const isTaken = reply.answered && reply.status >= 200 && reply.status <= 299
    return isTaken && asObject(reply.json)?.message === 'Device registered successfully'
  }

  /** Sent while its user leaves. */
  unregistering = (token: string): LastCall => ({ method: 'DELETE', path: DEVICES, json: { token } })

  fetchNotifications<T>(
    { type, unreadOnly, limit, offset }: NotificationQuery,
    read: ReadAnswer<T>,
  ): Promise<ApiResponse<T>> {
    // Any value at all asks for unread ones alone.
    const filter = { ...(type && { type }), ...(unreadOnly && { unread_only: 'true' }) }
    return this.server.get(ROOT, { query: { limit: `${limit}`, offset: `${offset}`, ...filter }, read })
  }

  fetchUnreadCount = (): Promise<ApiResponse<number>> => this.server.get(`${ROOT}/unread-count`, { read: readCount })

  markAsRead = async (id: string): Promise<ApiResponse> =>
    this.server.post(apiPath`/api/notifications/${id}/read`, { body: {} })
  markAllAsRead = (): Promise<ApiResponse> => this.server.post(`${ROOT}/mark-all-read`, { body: {} })
  deleteNotification = async (id: string): Promise<ApiResponse> => this.server.delete(apiPath`/api/notifications/${id}`)

  fetchNotificationPreferences = <T>(read: ReadAnswer<T>): Promise<ApiResponse<T>> =>
    this.server.get(PREFERENCES, { read })
  updateNotificationPreferences = <T>(body: JsonObject, read: ReadAnswer<T>): Promise<ApiResponse<T>> =>
    this.server.put(PREFERENCES, { body, read })
}

const readCount = (json: unknown): number =>
  new JsonFields(isJsonObject(json) ? json : {}).anyWhole('count', 'unread_count') ?? 0
