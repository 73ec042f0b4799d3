/*
 * Sends photographed receipts to the server and follows them until they are sold. An OCR session
 * is created first; its id is what the calls for fetching, confirming and selling need.
 * `createOcrSession` and `getOCRSession` pass the clock's time to the reader along with the id.
 * Answers go through `read`, which hands a usable object to a reader and turns a refusal, an empty
 * answer or an error thrown by the reader into a logged, failed `ApiResponse`. Confirming alone
 * lets a success pass as it came.
 */
import type { App } from '#core/App.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import {
  type OCRItemConfirmation,
  type OCRSession,
  type OCRSessionResponse,
  ocrJson,
  readOcrAnswer,
  readOcrSession,
} from './OcrSession.ts'

const PATH = '/api/sales/ocr/sessions'
/**
 * The first wording goes into the log, the second into the message when the server gives none.
 */
type Work = readonly [doing: string, what: string]
const CREATE: Work = ['creating OCR session', 'create OCR session']
const FETCH: Work = ['fetching OCR session', 'fetch OCR session']
const CONFIRM: Work = ['confirming OCR items', 'confirm OCR items']
const SELL: Work = ['creating quick sale from OCR', 'create quick sale from OCR']

/** What is read of the answer to a new photo. */
const TOLD = ['tenant_id', 'user_id', 'image_url', 'image_size', 'status']

interface Receipt {
  /** In Base64. */
  readonly image: string
  readonly imageType: string
  readonly sessionType: string
  readonly shopId: string
}

/** Photographed receipts, which the server reads and turns into sales. */
export class OCRService {
  readonly #server: ApiClient
  readonly #clock: Clock

  constructor(app: App) {
    this.#server = app.get(ApiClient)
    this.#clock = app.platform.clock
  }

  async createOcrSession({ image, imageType, sessionType, shopId }: Receipt): Promise<ApiResponse<OCRSession>> {
    const body = withRequestId({
      image_data: image,
      image_type: imageType,
      session_type: sessionType,
      shop_id: shopId,
    })
    return read(await this.#server.post(PATH, { body }), CREATE, (answer) => {
      // Either key may carry the id. Without one the later calls would have no session to name, so
      // the throw makes `read` answer a failure.
      const id = answer.anyText('session_id', 'id')
      if (id === undefined) throw new Error('No session ID in response')
      const told = Object.fromEntries(TOLD.map((key) => [key, answer.value(key)]))
      // The spread comes first, so the id, shop and image type set here win over anything of the
      // same name. Shop and image type come from the request, not from the answer.
      const session = new JsonFields({ ...told, id, shop_id: shopId, image_type: imageType })
      return readOcrSession(session, { id, now: this.#clock.now() })
    })
  }

  async getOCRSession(id: string): Promise<ApiResponse<OCRSessionResponse>> {
    // The time is taken before the request goes out, so a slow answer doesn't shift it.
    const asked = { id, now: this.#clock.now() }
    const answer = await this.#server.get(apiPath`/api/sales/ocr/sessions/${id}`)
    return read(answer, FETCH, (json) => readOcrAnswer(json, asked))
  }

  async confirmOCRItems(items: readonly OCRItemConfirmation[], id: string): Promise<ApiResponse> {
    const body = { items: items.map(ocrJson) }
    const answer = await this.#server.post(apiPath`/api/sales/ocr/sessions/${id}/confirm`, { body })
    // A success is passed on even with an empty body. `read` would make a failure of that, so it
    // gets refusals only, and its reader never runs.
    return answer.isSuccess ? answer : read(answer, CONFIRM, () => undefined)
  }

  /** Answers the sale as the server tells it. Called twice, it makes two. */
  async createQuickSaleFromOCR(id: string): Promise<ApiResponse<JsonObject>> {
    const body = withRequestId({ payment_method: 'cash' })
    const answer = await this.#server.post(apiPath`/api/sales/ocr/sessions/${id}/quick-sale`, { body })
    return read(answer, SELL, ({ json }) => json)
  }
}

/** A success without an answer is a failure: nobody knows what became of it. */
function read<T>(answer: ApiResponse, [doing, what]: Work, reader: (json: JsonFields) => T): ApiResponse<T> {
  try {
    // The server's own message is preferred. An empty one falls through `||` to, for example,
    // "Failed to fetch OCR session".
    if (!answer.isSuccess || !isJsonObject(answer.data)) throw new Error(answer.message || `Failed to ${what}`)
    return new ApiResponse({ ...answer, data: reader(new JsonFields(answer.data)) })
  } catch (error) {
    AppLogger.error(`Error ${doing}`, error)
    const message = error instanceof Error ? error.message : String(error)
    // What follows the spread overrides it: a reply that came as a success but couldn't be read
    // still ends as a failure without data, and keeps its other fields.
    return new ApiResponse<T>({ ...answer, data: undefined, success: false, message })
  }
}
