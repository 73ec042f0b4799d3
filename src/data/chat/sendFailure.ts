import { backOff } from '#core/async/backOff.ts'
import { type ChatApiResult, mayStillSucceed } from './ChatApi.ts'
import { chatIsPdfPath } from './ChatAttachment.ts'
import type { OutboxRow } from './OutboxRow.ts'

const pauseAfter = backOff([2, 5, 15, 60, 300])
const PDF_TRIES = 6

/** Errors that the app has its own words for. */
const KNOWN: Readonly<Record<string, string>> = {
  invalid_paper_review: 'paper_review_delivery_failed',
  image_too_large: 'chat_photo_badi_hai',
  pdf_sharing_disabled: 'chat_pdf_sharing_disabled',
}

/** What a try that failed makes of its row: it waits for the next one, or for the user. */
export function afterFailure(row: OutboxRow, result: ChatApiResult<unknown>, now: number): Partial<OutboxRow> {
  const { code = '', message, status } = result
  const attempts = row.attempts + 1
  const said = message || `HTTP ${status}`
  if (mayStillSucceed(result)) {
    const nextFile = row.localPaths[row.mediaIds.length]
    if (attempts >= PDF_TRIES && nextFile && chatIsPdfPath(nextFile)) {
      return { state: 'failed', attempts, lastError: 'chat.pdf_upload_stuck' }
    }
    return { state: 'queued', attempts, nextAttemptAt: now + pauseAfter(attempts), lastError: said }
  }
  const known = code.startsWith('paper_review_') ? 'paper_review_delivery_failed' : KNOWN[code]
  return { state: 'failed', attempts, lastError: known ?? said }
}
