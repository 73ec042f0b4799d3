import type { App } from '#core/App.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { Credentials } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Clock } from '#platform/clock/Clock.ts'

/** A last call in the name of the user who leaves: send it with these credentials. */
type LastStep = (credentials: Credentials) => Promise<unknown>

const PATIENCE_MS = 3000

/** Ends the session on this phone, and on the server where that can be reached. */
export class LogoutService {
  private readonly server: ServerTransport
  private readonly session: AuthService
  private readonly clock: Clock
  private readonly lastSteps = new Set<LastStep>()

  constructor(app: App) {
    this.server = app.get(ServerTransport)
    this.session = app.session
    this.clock = app.platform.clock
  }

  /** Runs at each sign-out, while the server still takes the user's token. */
  beforeLeaving(step: LastStep): () => void {
    this.lastSteps.add(step)
    return () => void this.lastSteps.delete(step)
  }

  /** Never rejects. Whatever holds the user's data empties itself first, through `AuthService.onChange`. */
  async logout(): Promise<void> {
    const sessionId = this.session.getSessionId()
    const tenantId = this.session.getTenantId()
    const token = await this.session.getToken().catch(() => undefined)
    await this.session.clearSession()
    if (token) await Promise.race([this.tellServer({ token, tenantId }, sessionId), this.clock.wait(PATIENCE_MS)])
  }

  /** Or the server goes on counting this phone among those that are signed in. */
  private async tellServer(credentials: Credentials, sessionId: string | undefined) {
    await Promise.allSettled([...this.lastSteps].map(async (step) => step(credentials)))
    if (!sessionId) return
    await this.server.send({ method: 'DELETE', path: apiPath`/api/auth/sessions/${sessionId}`, credentials })
  }
}
