export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

/** What proves to the server who asks. */
export interface Credentials {
  readonly token?: string
  readonly tenantId?: string
}

export interface ServerRequest {
  method: Method
  /** From "/api" on. A full address may name another server, which then gets no credentials. */
  path: string
  query?: Record<string, string>
  json?: unknown
  /** JSON that must arrive letter for letter, because somebody has its hash: `json` would be written anew. */
  jsonText?: string
  form?: FormData
  /** 'needed' unless said: without a token nothing is sent. */
  token?: 'needed' | 'ifKnown' | 'none'
  /** A 401 may be about what was sent, such as a wrong password: with a new token it is an answer, and ends no session. */
  may401?: boolean
  /** 'ifKnown' unless said. */
  tenant?: 'needed' | 'ifKnown' | 'none'
  headers?: Record<string, string>
  /**
   * How long the server may take to begin its answer (20), and to go on with it (20): a large answer on a slow line is no
   * time-out while it still moves. Infinity waits for ever.
   */
  headSeconds?: number
  bodySeconds?: number
  maxBytes?: number
  signal?: AbortSignal
  redirect?: 'error'
  /** The session in which the work began. Once another one has followed, nothing is sent. */
  generation?: number
  /**
   * The credentials of a session that has just ended on this phone, for its last calls. They aren't refreshed, and a
   * refusal doesn't end the present session.
   */
  credentials?: Credentials
  /** The server knows a repeat of this write by an id in it, so it may be sent again after a time-out. */
  recognised?: boolean
  /** Never repeated after a time-out: for a caller that asks again by itself. */
  once?: boolean
  onSent?: (bytes: number) => void
}

export type NoAnswer = 'signedOut' | 'noTenant' | 'offline' | 'timeout' | 'stopped' | 'tooLarge' | 'sessionChanged'

export interface Answered {
  readonly answered: true
  readonly status: number
  readonly headers: Headers
  readonly bytes: Uint8Array<ArrayBuffer>
  readonly text: string
  /** undefined when the answer is no JSON. */
  readonly json: unknown
}

export interface Unanswered {
  readonly answered: false
  readonly reason: NoAnswer
  /** false: the request has certainly not reached the server. true: nobody knows. */
  readonly mayHaveArrived: boolean
}

export type ServerReply = Answered | Unanswered
