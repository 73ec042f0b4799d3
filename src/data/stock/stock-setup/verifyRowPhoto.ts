import type { App } from '#core/App.ts'
import { type LabelFace, sendLabel } from '#data/stock/products/verifyProduct.ts'

/** A bottle whose label shall say what a row of a photographed register means. */
interface RegisterRowPhoto {
  readonly rowId: string
  readonly shopId: string
  readonly face: LabelFace
  readonly photo: Blob
  /** As the register has it. */
  readonly name: string
  readonly size: string
  readonly sessionId: string | undefined
  /** 0 when nobody knows. */
  readonly rowNumber: number
  readonly pageNumber: number
}

export const verifyRowPhoto = (app: App, row: RegisterRowPhoto) =>
  sendLabel(app, {
    path: '/api/inventory/stocks/smart-setup/verify-row',
    fields: {
      row_id: row.rowId,
      ocr_brand_text: row.name,
      ocr_size: row.size,
      shop_id: row.shopId,
      face: row.face,
      // The server knows the job by its reading.
      job_id: row.sessionId,
      session_id: row.sessionId,
      row_number: row.rowNumber > 0 ? String(row.rowNumber) : undefined,
      page_number: row.pageNumber > 0 ? String(row.pageNumber) : undefined,
    },
    face: row.face,
    photo: row.photo,
    headSeconds: 25,
  })
