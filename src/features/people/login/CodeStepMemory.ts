import type { Platform } from '#platform/Platform.ts'

const KEY = 'v2_login_code_step'
/** So long a code lives. */
const LIVES_MS = 600_000

interface SentCode {
  readonly phone: string
  readonly verificationId: string
}

/**
 * Which number a code was sent to. A phone with little memory throws the page away while its user reads the message;
 * without this the code in his hand would be worth nothing.
 */
export class CodeStepMemory {
  private readonly platform: Pick<Platform, 'windowMemory' | 'clock'>

  constructor(platform: Pick<Platform, 'windowMemory' | 'clock'>) {
    this.platform = platform
  }

  read(): SentCode | undefined {
    try {
      const { at, ...sent } = JSON.parse(this.platform.windowMemory.getString(KEY, 'null')) ?? {}
      const age = this.now() - at
      return age >= 0 && age < LIVES_MS ? sent : undefined
    } catch {
      return undefined
    }
  }

  keep(sent: SentCode) {
    this.platform.windowMemory.setString(KEY, JSON.stringify({ ...sent, at: this.now() }))
  }

  forget() {
    this.platform.windowMemory.remove(KEY)
  }

  private now = () => this.platform.clock.now().getTime()
}
