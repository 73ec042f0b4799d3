import { configure } from 'mobx'
import type { Platform } from '#platform/Platform.ts'
import { AuthService } from './session/AuthService.ts'

configure({ enforceActions: 'always' })

type Made<T> = new (app: App) => T

/** The one container. What is shared is made here once, and keeps what it needs of the others in its own fields. */
export class App {
  readonly platform: Platform
  private readonly made = new Map<Made<unknown>, unknown>()

  constructor(platform: Platform) {
    this.platform = platform
  }

  get session(): AuthService {
    return this.get(AuthService)
  }

  get<T>(Class: Made<T>): T {
    if (!this.made.has(Class)) this.made.set(Class, new Class(this))
    return this.made.get(Class) as T
  }
}
