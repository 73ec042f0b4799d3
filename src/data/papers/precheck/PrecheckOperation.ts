import { isJsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { Answered, Unanswered } from '#core/server/ServerRequest.ts'
import type { ServerTransport } from '#core/server/ServerTransport.ts'
import type { Clock } from '#platform/clock/Clock.ts'

const PATH = '/api/sales/smart-sale/precheck'
const SECONDS = 30
const QUICK_FOR_MS = 8000

interface Order {
  readonly id: string
  /** The server may know it already: then it is asked before anything is sent. */
  readonly isRepeat: boolean
  readonly photo: Blob
  readonly name: string
  readonly sha: string
  readonly kind: string
  readonly shopId: string
  readonly generation: number
  readonly release: string
}

/** The line was lost, or the answer was none: nobody knows what has become of the page. */
export type LostPrecheck = Unanswered | 'wrongAnswer'

/** One page at the server, until it has an answer. The server is paid for each page, and knows it by the operation's id. */
export class PrecheckOperation {
  /** The server has said so, perhaps long before its verdict: the photo needn't travel again. */
  hasKeptPhoto = false
  private readonly server: ServerTransport
  private readonly clock: Clock
  private readonly order: Order
  private readonly signal: AbortSignal

  constructor(server: ServerTransport, clock: Clock, order: Order, signal: AbortSignal) {
    this.server = server
    this.clock = clock
    this.order = order
    this.signal = signal
  }

  async run(): Promise<Answered | LostPrecheck> {
    let reply = this.order.isRepeat ? await this.read() : await this.upload()
    if (this.order.isRepeat && typeof reply === 'object' && reply.answered && reply.status === 404) {
      reply = await this.upload()
    }
    for (let waited = 0; typeof reply === 'object' && reply.answered && reply.status === 202; ) {
      if (!this.isStillRunning(reply.json)) return 'wrongAnswer'
      const pause = waited < QUICK_FOR_MS ? 350 : 750
      await this.clock.wait(pause)
      waited += pause
      reply = await this.read()
    }
    return reply
  }

  private upload(): Promise<Answered | Unanswered> {
    const { id, photo, name, kind, shopId } = this.order
    const form = new FormData()
    form.append('shop_id', shopId)
    form.append('kind', kind)
    const type = name.toLowerCase().endsWith('.png') ? 'image/png' : 'image/jpeg'
    form.append('file', new File([photo], name, { type }))
    return this.send({ method: 'POST', path: PATH, form, headers: { 'X-Precheck-Operation': id } })
  }

  private async read(): Promise<Answered | LostPrecheck> {
    const { id, sha, shopId } = this.order
    const reply = await this.send({
      method: 'GET',
      path: apiPath`/api/sales/smart-sale/precheck/operations/${id}`,
      query: { shop_id: shopId },
      headers: { 'X-Precheck-Source-SHA256': sha },
    })
    const isOther = reply.answered && reply.status === 200 && reply.headers.get('x-precheck-source-sha256') !== sha
    return isOther ? 'wrongAnswer' : reply
  }

  private async send({ headers, ...request }: Parameters<ServerTransport['send']>[0]): Promise<Answered | Unanswered> {
    const { generation, release, sha } = this.order
    const reply = await this.server.send({
      ...request,
      headers: { ...headers, 'X-Client-Release': release },
      headSeconds: SECONDS,
      bodySeconds: SECONDS,
      signal: this.signal,
      generation,
      once: true,
    })
    this.hasKeptPhoto ||= reply.answered && reply.headers.get('x-precheck-upload-kept') === sha
    return reply
  }

  private isStillRunning(json: unknown): boolean {
    return (
      isJsonObject(json) &&
      json.contract === 'tray-precheck-operation-v1' &&
      json.state === 'running' &&
      json.operation_id === this.order.id &&
      json.source_sha256 === this.order.sha
    )
  }
}
