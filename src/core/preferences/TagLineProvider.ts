import { makeAutoObservable } from 'mobx'
import type { App } from '../App.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { nativeTagLine } from './nativeTagLine.ts'
import { UserPreferences } from './UserPreferences.ts'

const FIRST = 'ॐ नमः शिवाय'

/** The greeting that somebody chose for his profile and the headers. */
export class TagLineProvider {
  tagLine = FIRST
  /** Tells the server, once there are server calls. The line on the phone counts whatever becomes of it. */
  send: ((tagLine: string) => Promise<unknown>) | undefined = undefined
  readonly #preferences: UserPreferences

  constructor(app: App) {
    this.#preferences = app.get(UserPreferences)
    const stored = this.#preferences.tagLine
    if (stored !== undefined) this.tagLine = nativeTagLine(stored)
    if (stored !== undefined && stored !== this.tagLine) this.#preferences.saveTagLine(this.tagLine)
    makeAutoObservable(this, { send: false }, { autoBind: true })
  }

  async setTagLine(text: string): Promise<void> {
    this.tagLine = text
    this.#preferences.saveTagLine(text)
    try {
      await this.send?.(text)
    } catch (error) {
      AppLogger.error('[TagLine] Backend sync failed', error)
    }
  }
}
