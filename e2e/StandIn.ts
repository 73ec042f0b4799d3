import { type Served, serveWorld } from '../backend/server.ts'
import { APP_FOLDER } from './builtApp.ts'

/** The server behind a road, on a port of its own. */
export class StandIn {
  readonly url: string
  private served: Served | undefined
  private isStopped = false

  private constructor(url: string, served?: Served) {
    this.url = url
    this.served = served
  }

  static async start(folder = APP_FOLDER): Promise<StandIn> {
    const running = process.env.BREVANTO_URL
    if (running) return new StandIn(running)
    const served = await serveWorld({ folder })
    return new StandIn(served.url, served)
  }

  /** `call('POST /standin/fail', { path: '/api/shops', times: 1 })` answers the JSON that came back. */
  // biome-ignore lint/suspicious/noExplicitAny: a test looks into answers of every shape
  async call(what: string, json?: unknown): Promise<any> {
    const [method, path] = what.split(' ')
    const answer = await fetch(`${this.url}${path}`, { method, body: json === undefined ? null : JSON.stringify(json) })
    if (!answer.ok) throw new Error(`${what} answered ${answer.status}: ${await answer.text()}`)
    return answer.json()
  }

  /** Nobody answers on the port any more. What the server holds stays. */
  async stop(): Promise<void> {
    if (!this.served) throw new Error('The server of BREVANTO_URL is not ours to stop')
    this.isStopped = true
    await this.served.close()
  }

  async startAgain(): Promise<void> {
    if (!this.served || !this.isStopped) return
    const { world, port } = this.served
    this.served = await serveWorld({ world, port })
    this.isStopped = false
  }

  async end(): Promise<void> {
    if (!this.isStopped) await this.served?.close()
  }
}
