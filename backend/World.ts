import { type Context, Hono } from 'hono'
import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Fetch } from '#platform/fetch/Fetch.ts'
import type { Sockets } from '#platform/sockets/Sockets.ts'
import { Refusal } from './answers.ts'
import { areas } from './areas.ts'
import { bookOnce } from './bookOnce.ts'
import { type AcceptSocket, LiveSockets } from './LiveSockets.ts'
import type { Person } from './people/People.ts'
import { Sessions } from './people/Sessions.ts'
import { SharedRoutes } from './SharedRoutes.ts'
import { Switches } from './Switches.ts'

type Part<T> = new (world: World) => T

interface WorldOptions {
  clock?: Pick<Clock, 'now' | 'wait'>
  /** What a server with a terminal writes there, such as the codes it sends. */
  print?: (line: string) => void
  /** Answers what is no call: the files of the built app. */
  files?: (request: Request) => Response | Promise<Response>
  /** With which the app's configuration is signed: Ed25519, in Base64. Without it each world makes its own. */
  secretKey?: string
  /** Another origin on this machine, with pages that the app may show. */
  pagesUrl?: string
}

/** The line is gone before an answer came. A browser tells the page no more than this. */
export class LineLost extends TypeError {
  override readonly name = 'LineLost'
}

/** The server, with all that it holds, in memory. `fetch` and `sockets` are what `testPlatform` takes. */
export class World {
  readonly clock: Pick<Clock, 'now' | 'wait'>
  readonly print: (line: string) => void
  readonly switches = new Switches()
  /** Versions before sent no ids with most of their entries. */
  knowsOlderApps = false
  /** Headers that every answer under /api carries. */
  readonly apiHeaders = new Map<string, string>()
  readonly secretKey: string | undefined
  readonly pagesUrl: string
  private readonly files: WorldOptions['files']
  private readonly live = new LiveSockets()
  private readonly parts = new Map<Part<unknown>, unknown>()
  private readonly shown = new Map<string, () => unknown>()
  private calls!: Hono

  constructor(options: WorldOptions = {}) {
    this.clock = options.clock ?? browserClock()
    this.print = options.print ?? (() => {})
    this.files = options.files
    this.secretKey = options.secretKey
    this.pagesUrl = options.pagesUrl ?? 'https://www.brevanto.example'
    this.reset()
  }

  /** What the server holds of one subject: made once, and anew after a reset. */
  get<T>(Part: Part<T>): T {
    if (!this.parts.has(Part)) this.parts.set(Part, new Part(this))
    return this.parts.get(Part) as T
  }

  /** Everything as at the start; all lines are cut. */
  reset(): void {
    this.live.closeAll()
    this.switches.clear()
    this.apiHeaders.clear()
    this.parts.clear()
    this.shown.clear()
    this.calls = new Hono({ router: new SharedRoutes() })
    this.calls.onError((error) => {
      if (error instanceof Refusal) return Response.json(error.body, { status: error.status })
      console.error(error)
      return Response.json({ error: 'The stand-in has a fault', message: String(error) }, { status: 500 })
    })
    this.calls.notFound((c) => this.otherwise(c.req.raw))
    this.calls.use('/api/*', bookOnce(this))
    for (const register of areas) register(this.calls, this)
  }

  /** Who asks: 401 without a valid token, 403 with the header of another tenant. */
  who = (c: Context): Person => this.get(Sessions).asking(c.req.raw.headers).person

  onSocket(path: string, accept: AcceptSocket): void {
    this.live.accept(path, accept)
  }

  closeSockets(): void {
    this.live.closeAll()
  }

  /** Adds a key to what GET /standin/world answers. */
  shows(key: string, what: () => unknown): void {
    this.shown.set(key, what)
  }

  holds = (): Record<string, unknown> => Object.fromEntries([...this.shown].map(([key, what]) => [key, what()]))

  /** Never rejects but with `LineLost`, or with the caller's own reason for giving up. */
  fetch: Fetch = (request, onSent) => {
    const { signal } = request
    const answer = this.answer(request, onSent)
    answer.catch(() => {})
    return new Promise((resolve, reject) => {
      const giveUp = () => reject(signal.reason)
      if (signal.aborted) return giveUp()
      signal.addEventListener('abort', giveUp, { once: true })
      answer.then(resolve, reject)
    })
  }

  sockets: Sockets = {
    open: (address, phone) => {
      const url = new URL(address)
      const late = this.switches.nextDelay('GET', url)
      const ready = late ? this.clock.wait(late.ms) : Promise.resolve()
      const refused = this.switches.nextFail('GET', url)
      return this.live.connect(
        url,
        phone,
        ready.then(() => {
          if (refused) throw new LineLost('The connection was refused')
        }),
      )
    },
  }

  private async answer(request: Request, onSent?: (bytes: number) => void): Promise<Response> {
    const url = new URL(request.url)
    const fail = this.switches.nextFail(request.method, url)
    const delay = this.switches.nextDelay(request.method, url)
    if (onSent) onSent((await request.clone().arrayBuffer()).byteLength)
    const arrived = delay?.before ? await lateCopy(request, this.clock.wait(delay.ms)) : request
    const answer = fail && !fail.cut ? failed(fail.status, fail.body) : await this.calls.fetch(arrived)
    if (delay && !delay.before) await this.clock.wait(delay.ms)
    if (fail?.cut) throw new LineLost('The line was lost')
    if (!url.pathname.startsWith('/api/')) return answer
    const { headers } = answer
    if (!headers.has('Cache-Control')) headers.set('Cache-Control', 'no-store')
    headers.set('Date', this.clock.now().toUTCString())
    for (const [name, value] of this.apiHeaders) headers.set(name, value)
    return answer
  }

  private otherwise(request: Request): Response | Promise<Response> {
    const isCall = /^\/(api|standin)\//.test(new URL(request.url).pathname)
    if (this.files && !isCall) return this.files(request)
    return Response.json({ error: 'not_found', message: 'The stand-in has no such call' }, { status: 404 })
  }
}

/** Whoever has sent it may give up meanwhile, and take its body away. */
async function lateCopy(request: Request, arrival: Promise<void>): Promise<Request> {
  const { url, method, headers } = request
  const bytes = await request.arrayBuffer()
  await arrival
  return new Request(url, { method, headers, ...(bytes.byteLength > 0 && { body: bytes }) })
}

const failed = (status: number, body: unknown): Response =>
  Response.json(body ?? { error: 'Ordered by /standin/fail' }, { status })
