import { InApp } from '#core/InApp.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { type EntryId, idNeverSentAgain } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import {
  type OCRItemConfirmation,
  type OCRSession,
  type OCRSessionResponse,
  ocrJson,
  readOcrAnswer,
  readOcrSession,
} from './OcrSession.ts'

const PATH = '/api/sales/ocr/sessions'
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
export class OCRService extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #clock = this.app.platform.clock

  async createOcrSession({ image, imageType, sessionType, shopId }: Receipt): Promise<ApiResponse<OCRSession>> {
    const photo = { image_data: image, image_type: imageType, session_type: sessionType, shop_id: shopId }
    const body = withRequestId(photo, idNeverSentAgain())
    return read(await this.#server.post(PATH, { body }), (answer) => {
      const id = answer.anyText('session_id', 'id')
      if (id === undefined) throw new Error('No session ID in response')
      const told = Object.fromEntries(TOLD.map((key) => [key, answer.value(key)]))
      const session = new JsonFields({ ...told, id, shop_id: shopId, image_type: imageType })
      return readOcrSession(session, { id, now: this.#clock.now() })
    })
  }

  async getOCRSession(id: string): Promise<ApiResponse<OCRSessionResponse>> {
    const asked = { id, now: this.#clock.now() }
    const answer = await this.#server.get(apiPath`/api/sales/ocr/sessions/${id}`)
    return read(answer, (json) => readOcrAnswer(json, asked))
  }

  confirmOCRItems(items: readonly OCRItemConfirmation[], id: string): Promise<ApiResponse> {
    const body = { items: items.map(ocrJson) }
    return this.#server.post(apiPath`/api/sales/ocr/sessions/${id}/confirm`, { body })
  }

  /** Answers the sale as the server tells it. Called twice, it makes two. */
  async createQuickSaleFromOCR(id: string, requestId: EntryId): Promise<ApiResponse<JsonObject>> {
    const body = withRequestId({ payment_method: 'cash' }, requestId)
    const answer = await this.#server.post(apiPath`/api/sales/ocr/sessions/${id}/quick-sale`, { body })
    return read(answer, ({ json }) => json)
  }
}

/** A success without an answer is a failure: nobody knows what became of it. */
function read<T>(answer: ApiResponse, reader: (json: JsonFields) => T): ApiResponse<T> {
  if (!answer.success) return new ApiResponse<T>({ ...answer, data: undefined, success: false })
  try {
    return new ApiResponse({ ...answer, data: reader(new JsonFields(answer.data)) })
  } catch (error) {
    AppLogger.error('An answer about a receipt can’t be read', error)
    const why = { success: false, reason: 'unreadable', error: String(error) } as const
    return new ApiResponse<T>({ ...answer, data: undefined, ...why })
  }
}
