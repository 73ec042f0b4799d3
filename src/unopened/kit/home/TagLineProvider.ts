import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { nativeTagLine } from './nativeTagLine.ts'

const FIRST = 'ॐ नमः शिवाय'

/** The greeting that somebody chose for his profile and the headers. It comes and goes with his session. */
export class TagLineProvider {
  tagLine: string
  /** Tells the server. The line on the phone counts whatever becomes of it. */
  send: ((tagLine: string) => Promise<unknown>) | undefined = undefined
  readonly #session: AuthService

  constructor({ session }: App) {
    this.#session = session
    this.tagLine = lineOf(session)
    makeState(this, { send: false })
    session.onChange(this.follow)
  }

  async setTagLine(text: string): Promise<void> {
    const isSame = this.#session.sameAsNow()
    this.tagLine = text
    await this.#session.changeUser({ tagLine: text })
    try {
      // Or the next person would get it.
      if (isSame()) await this.send?.(text)
    } catch (error) {
      AppLogger.error('[TagLine] Backend sync failed', error)
    }
  }

  follow() {
    this.tagLine = lineOf(this.#session)
  }
}

const lineOf = (session: AuthService) => nativeTagLine(session.getTagLine() || FIRST)
