/*
 * Answers calls that a web page sends as JSON text: for a token, the camera, an upload, a toast or
 * closing. hear parses the message, call checks the function name, the grant, the session and the
 * sender's host, and only then does the work run; a refusal thrown on that way comes back as a
 * code. Photos link two calls, as openCamera keeps their paths under random ids and upload accepts
 * nothing but those ids. end must be called when the page goes, to delete the photos.
 */
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { PageCapture } from '#core/photos/PageCapture.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { isTrustedPage } from './isTrustedPage.ts'
import { type Capability, WebScreens } from './WebScreens.ts'

/** Why the app refuses what a page asks. The page gets the code. */
export class BvBridgeError extends Error {
  readonly code: string

  constructor(code: string) {
    super(code)
    this.code = code
  }
}

/** The answer to a call: its id, whether it worked, and the value or `{ error }`. */
type BridgeAnswer = readonly [id: number | string, ok: boolean, value: unknown]

interface Screen {
  readonly toast: (text: string) => void
  readonly close: () => void
}

type Work = (args: readonly unknown[]) => unknown

/**
 * The lookahead refuses two dots or two slashes in a row anywhere. The allowed characters leave
 * out ? and :, so /api/x?y fails as well as /api/../x.
 */
const ENDPOINT = /^(?!.*(?:\.\.|\/\/))\/api\/[A-Za-z0-9_\-./]{1,200}$/
const LONGEST_ID = 64
const LONGEST_TOAST = 200
const LONGEST_TEXT = 8000
const MOST_FILES = 10
const MOST_FIELDS = 50

/** What a web page inside the app may ask of it: only what the document grants, only for the maker's own pages. */
export class BvBridge extends InApp {
  private readonly session = this.app.session
  /**
   * Fixed when the page opens. Once the session moves on to another generation, this bridge
   * refuses its calls.
   */
  private readonly generation: number
  private readonly server = this.app.get(ServerTransport)
  private readonly camera = this.app.get(PageCapture)
  private readonly files = this.app.platform.files
  private readonly log = this.app.get(RingLog)
  private readonly mayUse: (capability: Capability) => boolean
  private readonly functions: ReadonlyMap<unknown, readonly [Capability, Work]>
  /** The photos that this screen took, by the names that the page knows. */
  private readonly photos = new Map<unknown, string>()

  /** `path`: the page's address in the app. The document may take back at any time what it has granted there. */
  constructor(app: App, path: string, screen: Screen) {
    super(app)
    const screens = app.get(WebScreens)
    // Looks the page up anew at each call, so a grant taken back counts at once; a page no longer
    // declared may do nothing.
    this.mayUse = (capability) => screens.find(path)?.bridge.has(capability) ?? false
    this.generation = app.session.generation
    // A Map rather than a plain object, where a name such as constructor would be found on the
    // prototype.
    this.functions = new Map<unknown, readonly [Capability, Work]>([
      ['getToken', ['token', async () => (await this.session.getToken()) ?? '']],
      ['openCamera', ['camera', ([wishes]) => this.openCamera(isJsonObject(wishes) ? wishes : {})]],
      ['upload', ['upload', (args) => this.upload(args)]],
      ['close', ['close', () => screen.close()]],
      ['toast', ['toast', ([text]) => screen.toast(String(text ?? '').slice(0, LONGEST_TOAST))]],
    ])
  }

  /** Nothing for a message that is no call. `origin`: where the page that sent it comes from. */
  async hear(message: unknown, origin: string): Promise<BridgeAnswer | undefined> {
    const json = typeof message === 'string' ? parseJson(message) : undefined
    if (!isJsonObject(json)) return undefined
    const { id, fn, args } = json
    // An id of 1.5 or of 65 characters gets no answer at all, not even a refusal.
    const isId = Number.isInteger(id) || (typeof id === 'string' && id.length <= LONGEST_ID)
    if (!isId) return undefined
    try {
      return [id as number | string, true, await this.call(fn, Array.isArray(args) ? args : [], origin)]
    } catch (error) {
      // Other errors shrink to 'failed', so that their messages do not reach the page.
      return [id as number | string, false, { error: error instanceof BvBridgeError ? error.code : 'failed' }]
    }
  }

  async call(fn: unknown, args: readonly unknown[], origin: string): Promise<unknown> {
    const [capability, work] = this.functions.get(fn) ?? refuse('unknown_fn')
    if (!this.mayUse(capability) || this.session.generation !== this.generation) refuse('not_allowed')
    // Closing is allowed from a strange host too, if granted, so a page that has wandered off can
    // still be left.
    if (capability !== 'close' && !isTrustedPage(origin)) {
      this.log.add('web_bridge_refused', { why: 'host', host: URL.canParse(origin) ? new URL(origin).host : origin })
      refuse('host_not_allowed')
    }
    // Work without a result is answered with true; undefined would turn into null in the JSON.
    return (await work(args)) ?? true
  }

  /** The page is gone, and nobody else knows its photos. */
  end() {
    for (const path of this.photos.values()) void this.files.delete(path).catch(() => {})
    this.photos.clear()
  }

  private async openCamera(wishes: JsonObject): Promise<string[]> {
    const paths = await this.camera.webCapture(wishes)
    return paths.map((path) => {
      const id = crypto.randomUUID()
      this.photos.set(id, path)
      return id
    })
  }

  /**
   * Checks the endpoint, the files and the fields before sending, so a call refused for one of
   * them never reaches the server.
   */
  private async upload([endpoint, files, fields, fileField]: readonly unknown[]) {
    if (typeof endpoint !== 'string' || !ENDPOINT.test(endpoint)) return refuse('endpoint_not_allowed')
    const wanted = Array.isArray(files) ? files : []
    if (wanted.length > MOST_FILES) refuse('too_many_files')
    const paths = wanted.map((id) => this.photos.get(id) ?? refuse('file_not_from_camera'))
    const form = formOf(isJsonObject(fields) ? fields : {})
    // A name that does not fit is replaced, not refused: 'Photo!' becomes 'file'.
    const name = typeof fileField === 'string' && /^[a-z_]{1,32}$/.test(fileField) ? fileField : 'file'
    for (const path of paths) {
      const photo = (await this.files.read(path)) ?? refuse('failed')
      form.append(name, photo, path.slice(path.lastIndexOf('/') + 1))
    }
    const { generation } = this
    const request = { method: 'POST', path: endpoint, form, headSeconds: 120, once: true, generation } as const
    const reply = await this.server.send(request)
    if (!reply.answered) return refuse(reply.reason === 'signedOut' ? 'no_token' : 'failed')
    const { status, json, text } = reply
    this.log.add('web_upload', { status, endpoint, files: paths.length })
    return { status, body: json === undefined ? text.slice(0, LONGEST_TEXT) : json }
  }
}

/**
 * The return type never lets this stand after ?? and leaves the value on the left without null or
 * undefined.
 */
function refuse(code: string): never {
  throw new BvBridgeError(code)
}

function formOf(fields: JsonObject): FormData {
  const entries = Object.entries(fields)
  // Counts null values too, though they are left out of the form below.
  if (entries.length > MOST_FIELDS) refuse('too_many_fields')
  const form = new FormData()
  for (const [name, value] of entries) {
    if (value === null) continue
    if (!['string', 'number', 'boolean'].includes(typeof value)) refuse('field_not_scalar')
    form.append(name, String(value))
  }
  return form
}
