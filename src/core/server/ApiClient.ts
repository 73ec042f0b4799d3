import type { App } from '../App.ts'
import { SingleFlight } from '../async/SingleFlight.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import type { AuthService } from '../session/AuthService.ts'
import { Answer } from './Answer.ts'
import { ApiResponse, asObject } from './ApiResponse.ts'
import { messageOrError, refusalOf } from './errorWords.ts'
import { parseApiResponse, type ReadAnswer } from './parseApiResponse.ts'
import { reasonOf } from './Reason.ts'
import type { Answered, NoAnswer, ServerReply, ServerRequest, Unanswered } from './ServerRequest.ts'
import { ServerTransport } from './ServerTransport.ts'

/** What a call may add: `read` turns the answer's data into our own record. */
type ApiOptions<T> = Omit<ServerRequest, 'method' | 'path' | 'json' | 'form'> & { read?: ReadAnswer<T> }

type WithBody<T> = ApiOptions<T> & { body?: unknown }

/** The server's usual calls. They answer an `ApiResponse` whatever happens. */
export class ApiClient {
  private readonly server: ServerTransport
  private readonly session: AuthService
  private readonly reads = new SingleFlight<string, ServerReply>()
  private changes = 0

  constructor(app: App) {
    this.server = app.get(ServerTransport)
    this.session = app.session
  }

  get<T = unknown>(path: string, options: ApiOptions<T> = {}): Promise<ApiResponse<T>> {
    const { read, ...request } = options
    return this.answer(`GET ${path}`, this.ask({ ...request, method: 'GET', path }), read)
  }

  /**
   * The same read, asked twice at once in one session, goes out once. A read after a write never joins one that left
   * before: its answer may lack the write, and whoever doesn't see his payment pays again.
   */
  ask(request: ServerRequest): Promise<ServerReply> {
    const { method, path, query = {}, ...special } = request
    const send = () => this.server.send(request)
    if (Object.keys(special).length) return send()
    const sorted = Object.entries(query).sort(([a], [b]) => (a < b ? -1 : 1))
    return this.reads.run(JSON.stringify([this.session.generation, this.changes, method, path, sorted]), send)
  }

  /** Something has changed: no later read joins one that has left already. */
  expectNews() {
    this.changes += 1
  }

  post = <T = unknown>(path: string, options: WithBody<T> = {}) => this.write('POST', path, options)
  put = <T = unknown>(path: string, options: WithBody<T> = {}) => this.write('PUT', path, options)
  patch = <T = unknown>(path: string, options: WithBody<T> = {}) => this.write('PATCH', path, options)
  delete = <T = unknown>(path: string, options: WithBody<T> = {}) => this.write('DELETE', path, options)

  uploadFile<T = unknown>(
    path: string,
    file: File | readonly File[],
    options: ApiOptions<T> & { fileFieldName?: string; additionalData?: Record<string, string> } = {},
  ): Promise<ApiResponse<T>> {
    const { read, fileFieldName = 'file', additionalData = {}, ...request } = options
    const form = new FormData()
    for (const one of [file].flat()) form.append(fileFieldName, one)
    for (const [name, value] of Object.entries(additionalData)) form.append(name, value)
    return this.answer(`POST ${path}`, this.server.send({ ...request, method: 'POST', path, form }), read)
  }

  private write<T>(method: 'POST' | 'PUT' | 'PATCH' | 'DELETE', path: string, options: WithBody<T>) {
    const { read, body: json, ...request } = options
    return this.answer(`${method} ${path}`, this.server.send({ ...request, method, path, json }), read)
  }

  private async answer<T>(call: string, sent: Promise<ServerReply>, read?: ReadAnswer<T>): Promise<ApiResponse<T>> {
    const reply = await sent
    const isWrite = !call.startsWith('GET')
    if (isWrite) this.expectNews()
    if (!reply.answered) return unansweredResponse(reply, isWrite)
    if (reply.status === 401) return tokenRefused(reply)
    try {
      // each caller reads an object of his own, or one could change what the others got
      return parseApiResponse(new Answer(reply), read)
    } catch (error) {
      AppLogger.error(`The answer to ${call} can't be read`, error)
      return new ApiResponse<T>({ success: false, reason: 'unreadable', error: String(error) })
    }
  }
}

/** Names that screens already know a failure by. */
const KINDS: Readonly<Record<NoAnswer, string>> = {
  signedOut: 'cancel',
  noTenant: 'cancel',
  stopped: 'cancel',
  sessionChanged: 'cancel',
  offline: 'connectionError',
  timeout: 'receiveTimeout',
  tooLarge: 'unknown',
}

function unansweredResponse<T>(reply: Unanswered, isWrite: boolean): ApiResponse<T> {
  const { mayHaveArrived } = reply
  const errors = { dio_type: KINDS[reply.reason] }
  return new ApiResponse<T>({ success: false, reason: reasonOf(reply, isWrite), errors, mayHaveArrived })
}

function tokenRefused<T>({ json, status: statusCode }: Answered): ApiResponse<T> {
  const body = asObject(json)
  const said = body && messageOrError(body)
  const errors = { dio_type: 'badResponse', ...(body && { server_body: body }) }
  return new ApiResponse<T>({ success: false, statusCode, ...refusalOf(statusCode, body ?? {}, [said]), errors, body })
}
