import { isObservableObject } from 'mobx'
import { App } from '../App.ts'
import { AuthService } from '../session/AuthService.ts'
import { Answer } from './Answer.ts'
import { ApiClient } from './ApiClient.ts'
import { unanswered } from './exchange.ts'
import { KeptAnswers, type NewAnswer } from './KeptAnswers.ts'
import type { ServerReply, ServerRequest } from './ServerRequest.ts'
import { ServerTransport } from './ServerTransport.ts'

/** How many bytes all answers to one reading may have. Larger ones aren't kept. */
const LARGEST = 1_000_000

type Made<T> = new (app: App) => T

/**
 * One reading of a `Load`, which gets its clients here: `kept.get(CashClient)`. They ask the server and note what it
 * answers, or find the same answers on the phone. Nothing else gets to see a kept answer, and nothing can be changed
 * through these clients.
 */
export class KeptReading extends App {
  /** true: the answers come from the phone, and the server isn't asked. */
  readonly isCopy: boolean
  /** When the server gave the oldest of the answers that came from the phone. */
  readAt: Date | undefined
  isUsed = false
  readonly #app: App
  readonly #answers = new Map<string, NewAnswer>()
  #size = 0

  constructor(app: App, from: 'server' | 'phone') {
    super(app.platform)
    this.#app = app
    this.isCopy = from === 'phone'
  }

  override get<T>(Class: Made<T>): T {
    const given: unknown = Class
    if (given === AuthService) return this.#app.get(Class)
    this.isUsed = true
    if (given === ServerTransport) return new KeepingTransport(this.#app, this.#answer) as T
    const client = super.get(Class)
    if (isObservableObject(client)) throw new Error(`${Class.name} is shared: only the app itself has it`)
    return client
  }

  /** Called when the whole reading was good: keeps its answers for the next time. */
  keep() {
    if (this.#size <= LARGEST) this.#app.get(KeptAnswers).keep(this.#answers)
  }

  readonly #answer = async (request: ServerRequest): Promise<ServerReply> => {
    if (request.method !== 'GET') return unanswered('stopped', false)
    const kept = this.#app.get(KeptAnswers)
    const address = addressOf(request)
    if (this.isCopy) {
      const answer = await kept.read(address)
      if (!answer) return unanswered('offline', false)
      if (!this.readAt || answer.readAt < this.readAt) this.readAt = answer.readAt
      return new Answer({ status: 200, headers: new Headers(), bytes: new TextEncoder().encode(answer.text) })
    }
    const changes = kept.changesOf(address)
    const reply = await this.#app.get(ApiClient).ask(request)
    if (!reply.answered) return reply
    if (reply.status === 403 || reply.status === 404) await kept.forget(address)
    if (reply.status === 200) {
      this.#size += reply.bytes.length
      if (this.#size <= LARGEST) this.#answers.set(address, { text: reply.text, changes })
      else this.#answers.clear()
    }
    return reply
  }
}

class KeepingTransport extends ServerTransport {
  readonly #answer: (request: ServerRequest) => Promise<ServerReply>

  constructor(app: App, answer: (request: ServerRequest) => Promise<ServerReply>) {
    super(app)
    this.#answer = answer
  }

  override send = (request: ServerRequest) => this.#answer(request)
}

/** Without "_t", which changes with each call so that no cache on the way answers it. */
function addressOf({ path, query = {} }: ServerRequest): string {
  const named = Object.entries(query).filter(([name]) => name !== '_t')
  return `${path}?${new URLSearchParams(named.sort(([a], [b]) => (a < b ? -1 : 1)))}`
}
