import type { App } from '../App.ts'
import { SingleFlight } from '../async/SingleFlight.ts'
import { InApp } from '../InApp.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import { PhotoDiskCache } from './PhotoDiskCache.ts'
import { PhotoWorker } from './PhotoWorker.ts'
import { isForGood, isImmutable, ReviewPhotoFailure, resolveReviewPhotoUrl, tooLarge } from './photoUrl.ts'
import { reducePhoto } from './reducePhoto.ts'

const MOST_PHOTOS = 64
const MOST_BYTES = 32 * 1024 * 1024
/** Shown, each point takes four bytes of memory: a file of a few kilobytes can hold more than a phone has. */
const MOST_POINTS = 120_000_000
const SECONDS = 30
/** On a slow line each takes minutes, and a browser keeps six lines to a server: a payment must find one free. */
const MOST_AT_ONCE = 3
const AT_ONCE = Number.POSITIVE_INFINITY

interface LoadOptions {
  readonly retry?: boolean
  /** In pixels of the screen. */
  readonly decodeWidth?: number | undefined
  /** He has tapped for this very one, and doesn't wait for a list's photos. */
  readonly atOnce?: boolean
}

/**
 * Photos that lie behind the sign-in: each asked for once, however many views show it, and kept for its owner only.
 * Rejects with a `ReviewPhotoFailure`.
 */
export class ReviewPhotoLoader extends InApp {
  private readonly server = this.app.platform.defaultServerUrl
  private readonly transport = this.app.get(ServerTransport)
  private readonly session = this.app.session
  private readonly disk = this.app.get(PhotoDiskCache)
  private readonly worker = this.app.get(PhotoWorker)
  private readonly loads = new SingleFlight<string, Blob>()
  /** The one that was shown longest ago first. */
  private readonly recent = new Map<string, Blob>()
  private recentBytes = 0
  private underWay = 0
  private lastWanted = 0
  private readonly inLine: { readonly href: string; readonly start: () => void; wanted: number }[] = []

  constructor(app: App) {
    super(app)
    app.session.onChange(() => {
      this.recent.clear()
      this.recentBytes = 0
    })
  }

  /** Whether the photo lies on our server, and is fetched with the sign-in. */
  isPrivate(text: string): boolean {
    try {
      return resolveReviewPhotoUrl(this.server, text).origin === new URL(this.server).origin
    } catch {
      return false
    }
  }

  /** What can be shown without a wait. */
  peek(text: string, decodeWidth?: number): Blob | undefined {
    return URL.canParse(text, this.server) ? this.recent.get(keyOf(new URL(text, this.server), decodeWidth)) : undefined
  }

  /** `retry` asks the server again, whatever is kept. `decodeWidth`: a list needs no more pixels than it shows. */
  async load(text: string, { retry = false, decodeWidth, atOnce = false }: LoadOptions = {}): Promise<Blob> {
    const photo = await this.loadWhole(text, retry, atOnce)
    if (!decodeWidth) return photo
    const { generation } = this.session
    const key = keyOf(resolveReviewPhotoUrl(this.server, text), decodeWidth)
    return this.loads.run(`${generation} ${key}`, async () => {
      const known = this.recent.get(key)
      if (known) return known
      const reduced = await reducePhoto(this.worker, photo, { width: decodeWidth }).catch(() => photo)
      if (generation === this.session.generation) this.remember(key, reduced)
      return reduced
    })
  }

  private async loadWhole(text: string, retry: boolean, atOnce: boolean): Promise<Blob> {
    const url = resolveReviewPhotoUrl(this.server, text)
    const { generation } = this.session
    const { href } = url
    const isKept = isImmutable(url)
    if (retry) {
      this.drop(href)
      if (isKept) await this.disk.remove(url)
    }
    const recent = this.recent.get(href)
    if (recent) {
      this.recent.delete(href)
      this.recent.set(href, recent)
      return recent
    }
    const wanted = this.want(href, atOnce)
    return this.loads.run(`${generation} ${href}`, async () => {
      const onDisk = isKept && !retry ? await this.disk.read(url) : undefined
      const photo = onDisk ?? (await this.fetch(url, generation, wanted))
      if (onDisk) await this.mustFit(onDisk)
      if (generation !== this.session.generation) throw new ReviewPhotoFailure(401)
      if (isKept && !onDisk) void this.disk.write(url, photo)
      this.remember(href, photo)
      return photo
    })
  }

  /** Nothing is kept: for addresses whose content may change. */
  async loadUncached(text: string, atOnce = false): Promise<Blob> {
    const url = resolveReviewPhotoUrl(this.server, text)
    return this.fetch(url, this.session.generation, this.want(url.href, atOnce))
  }

  /** What was loaded is no picture after all: whoever shows it again asks again. */
  drop(text: string): void {
    if (!URL.canParse(text, this.server)) return
    const { href } = new URL(text, this.server)
    for (const key of this.recent.keys()) if (key.split(' ')[0] === href) this.forget(key)
  }

  private async fetch(url: URL, generation: number, wanted: number): Promise<Blob> {
    const { href } = url
    if (this.underWay < MOST_AT_ONCE || wanted === AT_ONCE) this.underWay += 1
    else await new Promise<void>((start) => this.inLine.push({ href, start, wanted }))
    try {
      return await this.fetchNow(url, generation)
    } finally {
      this.underWay -= 1
      if (this.underWay < MOST_AT_ONCE) this.startNext()
    }
  }

  /** What was asked for last is what is looked at now. */
  private startNext() {
    const next = this.inLine.sort((a, b) => a.wanted - b.wanted).pop()
    if (!next) return
    this.underWay += 1
    next.start()
  }

  /** Whoever has scrolled back to one in line, or opened it, would wait for all that he has scrolled past meanwhile. */
  private want(href: string, atOnce: boolean): number {
    this.lastWanted += 1
    const waiting = this.inLine.filter((one) => one.href === href)
    for (const one of waiting) one.wanted = this.lastWanted
    if (atOnce && waiting.length > 0) this.startNext()
    return atOnce ? AT_ONCE : this.lastWanted
  }

  private async fetchNow(url: URL, generation: number): Promise<Blob> {
    const reply = await this.transport.send({
      method: 'GET',
      path: url.href,
      headers: { Accept: 'image/*, */*' },
      redirect: 'error',
      headSeconds: SECONDS,
      bodySeconds: SECONDS,
      once: true,
      generation,
    })
    if (!reply.answered) throw new ReviewPhotoFailure(reply.reason === 'signedOut' ? 401 : undefined)
    if (reply.status !== 200 || reply.bytes.length === 0) throw new ReviewPhotoFailure(reply.status)
    const photo = new Blob([reply.bytes])
    await this.mustFit(photo)
    return photo
  }

  /** No phone may show a picture that is larger, or whose size nobody knows. What is no picture takes no memory. */
  private async mustFit(photo: Blob): Promise<void> {
    const size = await this.app.platform.pictureSize(photo)
    if (!size) return
    const points = size.width * size.height
    if (points === 0 || points > MOST_POINTS) throw tooLarge()
  }

  private remember(href: string, photo: Blob): void {
    this.forget(href)
    if (photo.size > MOST_BYTES) return
    for (const oldest of this.recent.keys()) {
      if (this.recent.size < MOST_PHOTOS && this.recentBytes + photo.size <= MOST_BYTES) break
      this.forget(oldest)
    }
    this.recent.set(href, photo)
    this.recentBytes += photo.size
  }

  private forget(href: string): void {
    this.recentBytes -= this.recent.get(href)?.size ?? 0
    this.recent.delete(href)
  }
}

const keyOf = ({ href }: URL, decodeWidth?: number) => (decodeWidth ? `${href} ${decodeWidth}` : href)

/** For the pages that review papers: kept when the address always shows the same photo, else asked for each time. */
export async function loadReviewPhoto(app: App, text: string): Promise<Blob> {
  const loader = app.get(ReviewPhotoLoader)
  const url = resolveReviewPhotoUrl(app.platform.defaultServerUrl, text)
  return isImmutable(url) ? loader.load(text) : loader.loadUncached(text)
}

/**
 * The bytes of a file that was attached somewhere and is tapped now, a PDF too. What is kept here may be damaged: then it
 * is asked for.
 */
export async function loadMediaBytes(app: App, text: string): Promise<Blob> {
  const loader = app.get(ReviewPhotoLoader)
  if (!isImmutable(resolveReviewPhotoUrl(app.platform.defaultServerUrl, text))) return loader.loadUncached(text, true)
  try {
    return await loader.load(text, { atOnce: true })
  } catch (error) {
    if (error instanceof ReviewPhotoFailure && !isForGood(error)) return loader.loadUncached(text, true)
    throw error
  }
}
