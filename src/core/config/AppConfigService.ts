import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import type { JsonObject } from '../json/JsonFields.ts'
import { LateLog } from '../logging/LateLog.ts'
import type { Answered, ServerReply } from '../server/ServerRequest.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import { istTimestamp } from '../time/wireTime.ts'
import { AppConfig } from './AppConfig.ts'
import { AppConfigStore } from './AppConfigStore.ts'
import { readEnvelope } from './envelope.ts'
import type { LanguageTag } from './languages.ts'
import { sduiSectionsOf } from './sduiSections.ts'

export type ConfigFetchNatija =
  | 'applied'
  | 'notModified'
  /** Nothing was asked: nobody is signed in, or the server has closed its configuration. */
  | 'skipped'
  | 'unauthorized'
  | 'closed'
  | 'rejected'
  | 'failed'
type ConfigFetchReason = 'launch' | 'resume' | 'ttl' | 'backoff' | 'push' | 'sdui' | 'pull' | 'photo_review'

/** One person's time with the app. What began in an earlier one touches nothing of the next. */
interface Run {
  readonly owner: string
  /** Ends when the copy on the phone has been read. */
  stored: Promise<void>
  underWay?: Promise<ConfigFetchNatija>
  hasAsked: boolean
  /** When the last try ended, whatever came of it. */
  triedAt?: number
}

const LONGEST_FETCH_MS = 15_000
const LONGEST_SECTIONS_WAIT_MS = 4000
const CLOSED_MS = 21_600_000
const USUAL_TTL_S = 900

/** Keeps `AppConfig` filled while somebody is signed in: from the phone first, then from the server, again and again. */
export class AppConfigService extends InApp {
  /** In which language the server's own words are wanted. */
  language: () => LanguageTag = () => 'en'
  trustedKeys: readonly string[] = __CONFIG_KEYS__
  private readonly phone: Pick<Platform, 'clock' | 'device' | 'lifecycle' | 'preferences'>
  private readonly server = this.app.get(ServerTransport)
  private readonly session = this.app.session
  private readonly config = this.app.get(AppConfig)
  private readonly store: AppConfigStore
  private readonly log = this.app.get(LateLog)
  private run: Run | undefined
  private etag: string | undefined
  private door: 'unknown' | 'open' | 'closed' = 'unknown'
  private closedUntil = 0
  private isInFront: boolean
  private cancelTimer = () => {}

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    this.store = new AppConfigStore(app.platform)
    this.isInFront = this.phone.lifecycle.state === 'front'
    this.phone.lifecycle.onChange((state) => {
      if (state === 'front') this.onResumed()
      else {
        this.isInFront = false
        this.cancelTimer()
      }
    })
  }

  /** From now on the document is that of whoever is signed in. */
  follow(): void {
    const change = () => {
      const { owner } = this.session
      if (owner === this.run?.owner) return
      if (this.run) this.stop()
      if (owner) this.start(owner)
    }
    this.session.onChange(change)
    change()
  }

  /** Ends when the copy on this phone holds, if there is one. */
  loadFromDisk = async (): Promise<void> => this.run?.stored

  /** Whoever asks while a fetch is under way gets its result. */
  fetch = async (reason: ConfigFetchReason): Promise<ConfigFetchNatija> => {
    const { run } = this
    if (!run) return 'skipped'
    run.underWay ??= this.ask(run, reason)
      // the part of the app that checks signatures couldn't be had
      .catch(() => 'failed' as const)
      .finally(() => {
        run.underWay = undefined
        if (run === this.run) this.schedule()
      })
    return run.underWay
  }

  /** Whether a push was meant for the configuration; then it is dealt with. */
  onPush = (data: Readonly<Record<string, unknown>>): boolean => {
    const isOurs = String(data.type).trim() === 'app_config_changed'
    if (isOurs) void this.fetchChanged()
    return isOurs
  }

  /** For the screens that the server describes. Nothing without a document, and never a long wait. */
  sduiSections = async ({ refetch = false } = {}): Promise<JsonObject | undefined> => {
    const { run } = this
    const isFirst = run && !run.hasAsked && this.door === 'unknown'
    const asked = run?.underWay ?? (isFirst ? this.fetch('sdui') : refetch && this.fetch('pull'))
    if (asked) await Promise.race([asked, this.phone.clock.wait(LONGEST_SECTIONS_WAIT_MS)])
    const { document } = this.config
    return document && sduiSectionsOf(document, this.language())
  }

  /** An answer that is under way may be older than the change. */
  private async fetchChanged() {
    await this.run?.underWay
    await this.fetch('push')
  }

  private start(owner: string) {
    const run: Run = { owner, stored: Promise.resolve(), hasAsked: false }
    this.run = run
    run.stored = this.readStored(run)
    void this.fetch('launch')
  }

  private stop() {
    this.run = undefined
    this.cancelTimer()
    this.etag = undefined
    if (this.door === 'open') this.door = 'unknown'
    this.config.clear()
    void this.store.delete()
  }

  private async readStored(run: Run): Promise<void> {
    try {
      const saved = await this.store.read(run.owner)
      if (!saved || run !== this.run) return
      const document = readEnvelope(saved.text)
      if (typeof document === 'string') throw new Error(document)
      this.etag = saved.etag
      this.config.apply(document)
    } catch {
      this.log.write((log) => log.add('config_rejected', { why: 'disk' }))
      if (run === this.run) await this.store.delete()
    }
  }

  private async ask(run: Run, reason: ConfigFetchReason): Promise<ConfigFetchNatija> {
    if (this.door === 'closed' && this.now() < this.closedUntil) return 'skipped'
    run.hasAsked = true
    await run.stored
    if (run !== this.run) return 'skipped'
    const startedAt = this.now()
    const reply = await this.send()
    if (run !== this.run) return 'skipped'
    run.triedAt = this.now()
    if (!reply.answered && reply.reason === 'signedOut') return 'skipped'
    const result = await this.take(run, reply)
    if (run !== this.run) return 'skipped'
    if (result !== 'failed') this.config.settle()
    const facts = {
      status: reply.answered ? reply.status : 0,
      config_version: this.config.document ? this.config.configVersion : null,
      ms: run.triedAt - startedAt,
      why: reason,
      ...(!reply.answered && { error: reply.reason === 'stopped' ? 'timeout' : 'network' }),
    }
    this.log.write((log) => log.add('config_fetch', facts))
    return result
  }

  private async send(): Promise<ServerReply> {
    const { appVersion: version, appBuild } = this.phone.device
    const build = /^\d+$/.test(appBuild) ? appBuild : '0'
    const giveUp = new AbortController()
    const cancel = this.phone.clock.after(LONGEST_FETCH_MS, () => giveUp.abort())
    const reply = await this.server.send({
      method: 'GET',
      path: '/api/app/config',
      query: { platform: 'android', build, version, lang: this.language() },
      headers: {
        'X-App-Build': build,
        'X-Client-Release': `${version}+${appBuild}`,
        ...(this.etag && this.config.document && { 'If-None-Match': this.etag }),
      },
      signal: giveUp.signal,
      once: true,
    })
    cancel()
    return reply
  }

  private async take(run: Run, reply: ServerReply): Promise<ConfigFetchNatija> {
    if (!reply.answered) return 'failed'
    if (reply.status === 200) return this.accept(run, reply)
    if (reply.status === 401) return 'unauthorized'
    if (reply.status === 304) {
      this.door = 'open'
      return 'notModified'
    }
    if (reply.status !== 404) return 'failed'
    this.door = 'closed'
    this.closedUntil = this.now() + CLOSED_MS
    this.etag = undefined
    this.config.clear()
    await this.store.delete()
    return 'closed'
  }

  /** A document that is refused leaves the last good one in force. */
  private async accept(run: Run, { bytes, text, headers }: Answered): Promise<ConfigFetchNatija> {
    const { checkSignature } = await import('./signature.ts')
    const signature = await checkSignature(bytes, headers.get('x-config-signature'), this.trustedKeys)
    const document = { ok: () => readEnvelope(bytes), bad: () => 'signature', unsignedRefused: () => 'unsigned' }[
      signature
    ]()
    if (run !== this.run) return 'skipped'
    const why = typeof document === 'string' ? document : this.isOlder(run, document) ? 'older' : undefined
    if (typeof document === 'string' || why) {
      this.log.write((log) => log.add('config_rejected', { why }))
      return 'rejected'
    }
    this.door = 'open'
    this.etag = headers.get('etag') ?? undefined
    this.config.apply(document)
    await this.store.save(run.owner, { text, etag: this.etag }, istTimestamp(this.phone.clock.now()))
    return 'applied'
  }

  /** Its signature is right for ever: played back, it would open pages again that were closed since. */
  private isOlder({ owner }: Run, { config_version: version }: JsonObject): boolean {
    const { preferences } = this.phone
    const key = `config_version_${owner.split('/')[0]}`
    if (Number(version) < Number(preferences.getString(key, '0'))) return true
    void preferences.setString(key, String(version))
    return false
  }

  private onResumed() {
    if (this.isInFront) return
    this.isInFront = true
    if (!this.run) return
    if (this.timeLeft(this.run) > 0) this.schedule()
    else void this.fetch('resume')
  }

  private schedule() {
    this.cancelTimer()
    if (!this.run || !this.isInFront) return
    const reason = this.door === 'closed' ? 'backoff' : 'ttl'
    this.cancelTimer = this.phone.clock.after(this.timeLeft(this.run), () => void this.fetch(reason))
  }

  /** Never longer than the full time: the phone's clock may have been set back. */
  private timeLeft({ triedAt }: Run): number {
    if (this.door === 'closed') return Math.min(Math.max(0, this.closedUntil - this.now()), CLOSED_MS)
    if (triedAt === undefined) return 0
    const ttl = this.config.document?.ttl_seconds
    const seconds = Number.isInteger(ttl) && (ttl as number) >= 60 && (ttl as number) <= 86_400 ? ttl : USUAL_TTL_S
    const ttlMs = (seconds as number) * 1000
    return Math.min(Math.max(0, triedAt + ttlMs - this.now()), ttlMs)
  }

  private readonly now = () => this.phone.clock.now().getTime()
}
