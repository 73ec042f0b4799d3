import { isCollecting } from '../environment.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { UserPreferences } from '../preferences/UserPreferences.ts'

type Fields = Readonly<Record<string, unknown>>

/** How the app is used, for those who build it. Nothing of it leaves the phone of somebody who has switched it off. */
export class AnalyticsService extends InApp {
  /** The screen that was shown last. */
  currentScreen = ''
  private readonly telemetry = this.app.platform.telemetry
  /** As it was at the start. */
  private readonly isOn = this.app.get(UserPreferences).analyticsEnabled

  /** From now on calls to the server are timed. */
  timeCalls(): void {
    if (this.isOn && isCollecting()) this.quietly('the calls', this.telemetry.timeCalls())
  }

  trackScreenView(name: string): void {
    this.currentScreen = name
    if (this.isOn && isCollecting()) this.quietly('the screen', this.telemetry.screen(name))
  }

  trackEvent(name: string, fields: Fields = {}): void {
    if (!this.isOn || !isCollecting()) return
    this.quietly(`the event ${name}`, this.telemetry.event(eventName(name), eventFields(fields)))
  }

  setUserId(id: string | undefined): void {
    if (this.isOn) this.quietly('the user', this.telemetry.user(id))
  }

  setUserProperties(properties: Readonly<Record<string, string>>): void {
    if (!this.isOn) return
    for (const [name, value] of Object.entries(properties)) {
      this.quietly(`the property ${name}`, this.telemetry.property(name.slice(0, 24), value.slice(0, 36)))
    }
  }

  private quietly(what: string, sent: Promise<void>) {
    sent.catch((error) => AppLogger.error(`Failed to track ${what}`, error))
  }
}

/** Letters, digits and single underscores, 40 at most, a letter first. */
function eventName(name: string): string {
  const plain = name
    .replace(/[^a-zA-Z0-9_]/g, '_')
    .replace(/_+/g, '_')
    .slice(0, 40)
  return /^([a-zA-Z]|$)/.test(plain) ? plain : `e_${plain}`.slice(0, 40)
}

function eventFields(fields: Fields): Record<string, string | number | boolean> {
  const known = Object.entries(fields).filter(([, value]) => value !== null && value !== undefined)
  return Object.fromEntries(
    known.map(([key, value]) => {
      const isPlain = typeof value === 'number' || typeof value === 'boolean'
      return [key.slice(0, 40), isPlain ? value : String(value).slice(0, 100)]
    }),
  )
}
