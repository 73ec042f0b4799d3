import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { isOlderVersion } from '#core/update/versions.ts'

/** What the public file says to a version that is too old. */
export interface NeededVersion {
  readonly installed: string
  readonly latest: string
  readonly notes: string
  readonly link: string
}

/** For a phone that has never had a document: a public file may say that its version is too old. */
export class UpdateGate {
  private found: NeededVersion | undefined = undefined
  readonly #config: AppConfig
  readonly #server: ServerTransport
  readonly #installed: string

  constructor(app: App) {
    this.#config = app.get(AppConfig)
    this.#server = app.get(ServerTransport)
    this.#installed = app.platform.device.appVersion
    makeAutoObservable<this, 'found'>(this, { found: observableRef })
  }

  /** A document knows better, whenever it comes. */
  get needed(): NeededVersion | undefined {
    return this.#config.document ? undefined : this.found
  }

  /** What can't be read keeps nobody out. */
  check = async (): Promise<void> => {
    if (this.#config.document) return
    const reply = await this.#server.send({
      method: 'GET',
      path: '/app/downloads/app-version.json',
      token: 'none',
      tenant: 'none',
      headSeconds: 4,
      bodySeconds: 2,
      once: true,
    })
    if (!reply.answered || reply.status !== 200) return
    try {
      const file = new JsonFields(reply.json)
      const text = (key: string) => file.anyText(key)?.trim() ?? ''
      const [minimum, latest] = [text('min_version'), text('latest_version')]
      const needed = {
        installed: this.#installed,
        latest: isOlderVersion(latest, minimum) ? minimum : latest,
        notes: text('release_notes'),
        link: text('apk_url'),
      }
      runInAction(() => {
        this.found = isOlderVersion(this.#installed, minimum) ? needed : undefined
      })
    } catch {}
  }
}
