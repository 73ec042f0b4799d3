import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { sha256 } from '#core/ids/sha256.ts'

export interface AppFile {
  readonly url: string
  /** null when the name itself changes with the content. */
  readonly revision: string | null
  /** Too large, or too rarely of use, to fetch before somebody needs it. */
  readonly heavy?: boolean
}

/** On a slow line more would hold up what the user does meanwhile: a browser opens six connections to a server. */
const AT_ONCE = 2
const PAGE = '/index.html'
/** Lies among the files of the build that runs. Others were only fetched, or ran before. */
const RUNS = '/runs'
/** `sale` is the server's own page, for computers. */
const NEVER_OURS = /^\/(api|standin|sale|app\/downloads)(\/|$)/
const IS_FILE = /\.\w+$/

/** The files of one build of the app, as they lie on this phone. */
export class AppFiles {
  private readonly files: ReadonlyMap<string, AppFile>
  private readonly cacheName: Promise<string>

  constructor(files: readonly AppFile[]) {
    this.files = new Map(files.map((file) => [`/${file.url}`, file]))
    this.cacheName = sha256(JSON.stringify(files)).then((hash) => `app ${hash}`)
  }

  /** What an interrupted or an older installation has fetched isn't fetched again. */
  async keepAll(): Promise<void> {
    const cache = await this.open()
    const keep = async ([path, file]: [string, AppFile]) => {
      const key = keyOf(path, file)
      if (await cache.match(key)) return
      const older = await caches.match(key)
      if (older) await cache.put(key, older)
      else if (!file.heavy) await cache.put(key, await download(path, 'low'))
    }
    await mapConcurrent([...this.files], keep, AT_ONCE)
  }

  /** This build begins. The one that ran until now stays: other windows may still run on it. */
  async dropOld(): Promise<void> {
    const own = await this.cacheName
    const others = (await caches.keys()).filter((name) => name.startsWith('app ') && name !== own)
    // Only one has the mark, and loses it.
    const ran = await Promise.all(others.map(async (name) => (await caches.open(name)).delete(RUNS)))
    const before = others[ran.indexOf(true)] ?? others.at(-1)
    await Promise.all(others.filter((name) => name !== before).map((name) => caches.delete(name)))
    const cache = await this.open()
    // On a full disk the newest of the others stays the next time.
    await cache.put(RUNS, new Response()).catch(() => {})
  }

  /** undefined leaves the request to the network. */
  answer(request: Request): Promise<Response> | undefined {
    const { origin, pathname } = new URL(request.url)
    if (request.method !== 'GET' || origin !== location.origin || NEVER_OURS.test(pathname)) return undefined
    const path = request.mode === 'navigate' && !IS_FILE.test(pathname) ? PAGE : pathname
    const file = this.files.get(path)
    if (file) return this.read(path, file)
    return path.startsWith('/assets/') ? caches.match(path).then((older) => older ?? fetch(request)) : undefined
  }

  private async read(path: string, file: AppFile): Promise<Response> {
    const cache = await this.open()
    const key = keyOf(path, file)
    const kept = await cache.match(key)
    if (kept) return kept
    const fresh = await download(path)
    // A full disk is no reason to show nothing.
    await cache.put(key, fresh.clone()).catch(() => {})
    return fresh
  }

  private open = async () => caches.open(await this.cacheName)
}

const keyOf = (path: string, { revision }: AppFile) => (revision ? `${path}?${revision}` : path)

async function download(path: string, priority: RequestPriority = 'auto'): Promise<Response> {
  // Servers like to redirect from /index.html, and a redirected answer can't open a page.
  const answer = await fetch(path === PAGE ? '/' : path, {
    cache: path.startsWith('/assets/') ? 'default' : 'no-cache',
    priority,
  })
  const isPage = answer.headers.get('content-type')?.startsWith('text/html') ?? false
  // Many servers answer a missing file with the page.
  if (!answer.ok || isPage !== path.endsWith('.html')) throw new Error(`${path} can't be had: ${answer.status}`)
  return answer
}
