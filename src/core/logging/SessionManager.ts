/*
 * Keeps the phone's description and the current session, and writes each started session as a row
 * of the log database. `begin` has to read the phone first, since every row copies the device as
 * it is at that moment. From then on each change of the signed-in session closes the row and opens
 * another. Screens and final counts are added to the row by its id.
 */
import type { Platform } from '#platform/Platform.ts'
import { InApp } from '../InApp.ts'
import { localTime } from '../time/wireTime.ts'
import { LogDatabase, type LogOwner } from './LogDatabase.ts'

interface LogSession extends LogOwner {
  readonly startedAt: string
  readonly tenantId: string | undefined
  /** In the order of the first visit. */
  readonly screens: Set<string>
}

/** On which phone the log is written, and for whom: a session ends when another person takes the phone. */
export class SessionManager extends InApp {
  readonly device = { id: 'unknown', model: 'Unknown', os: 'android', app_version: '1.0.0' }
  private readonly phone: Platform = this.app.platform
  private readonly session = this.app.session
  private readonly database = this.app.get(LogDatabase)
  /**
   * Must stay below `phone` and `session`, which `newSession` reads. This first session gives
   * `owner` something to return before `begin`, but gets no row.
   */
  private current: LogSession = this.newSession()

  get owner(): LogOwner {
    return this.current
  }

  /** Reads what the phone is, then keeps the first session. */
  async begin(): Promise<void> {
    try {
      const { deviceId, deviceName, osName, osVersion, appVersion } = await this.phone.device.info()
      const version = `${appVersion}+${this.phone.device.appBuild}`
      Object.assign(this.device, {
        id: deviceId,
        model: deviceName,
        os: `${osName} ${osVersion}`,
        app_version: version,
      })
    } catch {
      // For this start only. It is never stored as the phone's own.
      this.device.id = crypto.randomUUID()
    }
    this.startSession()
    // Ending comes first: it finds the row by `current`, which `startSession` replaces.
    this.session.onChange(() => {
      this.endSession()
      this.startSession()
    })
  }

  trackScreen(name: string): void {
    const { screens, sessionId } = this.current
    if (screens.has(name)) return
    screens.add(name)
    // The whole list is written anew at each first visit, as in "TrayScreen,/home".
    this.database.write('UPDATE sessions SET screens_visited = ? WHERE id = ?', [[...screens].join(), sessionId])
  }

  /** As the server wants it beside the lines. */
  get info() {
    const { sessionId, startedAt, userId, tenantId } = this.current
    return { id: sessionId, started_at: startedAt, user_id: userId ?? null, tenant_id: tenantId ?? null }
  }

  startSession(): void {
    this.current = this.newSession()
    const { sessionId, startedAt, userId = null, tenantId = null } = this.current
    const { id, model, os, app_version } = this.device
    const device = { device_id: id, device_model: model, os_version: os, app_version }
    const row = { id: sessionId, started_at: startedAt, ...device, user_id: userId, tenant_id: tenantId }
    this.database.insert('sessions', row)
  }

  private endSession(): void {
    // Lacks its closing bracket on purpose of reuse: the second use adds `AND level = 'error'` to
    // the same condition. Both count the lines that are in the database when the update runs.
    const count = 'SELECT COUNT(*) FROM log_entries WHERE session_id = sessions.id'
    this.database.write(
      `UPDATE sessions SET ended_at = ?, log_count = (${count}), error_count = (${count} AND level = 'error') WHERE id = ?`,
      [localTime(this.phone.clock.now()), this.current.sessionId],
    )
  }

  /**
   * Person and tenant are read once and stay as they were, even if somebody else signs in.
   */
  private newSession(): LogSession {
    return {
      sessionId: crypto.randomUUID(),
      startedAt: localTime(this.phone.clock.now()),
      userId: this.session.getUserId(),
      tenantId: this.session.getTenantId(),
      screens: new Set(),
    }
  }
}
