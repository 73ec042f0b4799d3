import { InApp } from '#core/InApp.ts'
import type { Platform } from '#platform/Platform.ts'

/** How long no code may be asked for. */
export interface OtpRequestPause {
  readonly seconds: number
  /** The phone service has refused: it was asked too often. */
  readonly limited: boolean
}

const STORED = 'v2_otp_request_pause'
export const CODE_PAUSE_SECONDS = 60
export const LIMIT_PAUSE_SECONDS = 300

/** Spaces out the codes that this phone asks for, whoever asks: a pause outlives a restart of the app. */
export class OtpRequestPolicy extends InApp {
  private readonly phone: Pick<Platform, 'preferences' | 'clock'> = this.app.platform
  /** Holds also when the phone refuses to store it. */
  private kept: string | undefined
  private isAsking = false

  get currentPause(): OtpRequestPause | undefined {
    const stored = this.phone.preferences.getString(STORED)
    const [keptPause, storedPause] = [this.read(this.kept), this.read(stored)]
    if (keptPause && !(storedPause && storedPause.seconds >= keptPause.seconds)) return keptPause
    this.kept = stored
    return storedPause
  }

  /** undefined: go ahead, and call `release` when the request has ended. */
  reserve(): OtpRequestPause | undefined {
    const pause = this.currentPause ?? (this.isAsking ? { seconds: 1, limited: false } : undefined)
    if (!pause) this.isAsking = true
    return pause
  }

  release() {
    this.isAsking = false
  }

  /** A shorter pause never ends a longer one. */
  pauseFor(limited: boolean, seconds: number) {
    if (seconds < (this.currentPause?.seconds ?? 0)) return
    this.kept = JSON.stringify({ until: this.now() + seconds * 1000, limited })
    this.phone.preferences.setString(STORED, this.kept)
  }

  pauseAfterCodeSent = () => this.pauseFor(false, CODE_PAUSE_SECONDS)
  pauseAfterRateLimit = () => this.pauseFor(true, LIMIT_PAUSE_SECONDS)

  private now = () => this.phone.clock.now().getTime()

  /** A pause that is longer than its kind allows comes from a changed clock, and would lock the user out. */
  private read(text: string | undefined): OtpRequestPause | undefined {
    const { until, limited } = parsed(text)
    if (!Number.isInteger(until) || typeof limited !== 'boolean') return undefined
    const seconds = Math.ceil(((until as number) - this.now()) / 1000)
    return seconds > 0 && seconds <= (limited ? LIMIT_PAUSE_SECONDS : CODE_PAUSE_SECONDS)
      ? { seconds, limited }
      : undefined
  }
}

function parsed(text: string | undefined): { until?: unknown; limited?: unknown } {
  try {
    return JSON.parse(text ?? 'null') ?? {}
  } catch {
    return {}
  }
}
