import { backOff } from '#core/async/backOff.ts'
import { type ChatApiResult, mayStillSucceed } from './ChatApi.ts'
import { chatIsPdfPath } from './ChatAttachment.ts'
import type { OutboxRow } from './OutboxRow.ts'

const PAUSES = [2, 5, 15, 60, 300]
export const LONGEST_PAUSE_MS = Math.max(...PAUSES) * 1000
const pauseAfter = backOff(PAUSES)
const PDF_TRIES = 6
const STEP_ASIDE_MS = 60_000

/** Errors that the app has its own words for. */
const KNOWN: Readonly<Record<string, string>> = {
  invalid_paper_review: 'paper_review_delivery_failed',
  image_too_large: 'chat_photo_badi_hai',
  pdf_sharing_disabled: 'chat_pdf_sharing_disabled',
}

/** What a try that failed makes of its row: it waits for the next one, or for the user. */
export function afterFailure(row: OutboxRow, result: ChatApiResult<unknown>, now: number): Partial<OutboxRow> {
  const { code = '', status } = result
  const attempts = row.attempts + 1
  const said = result.said || code || `HTTP ${status}`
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

/**
 * Without a line the try says nothing about the message, and those after it would only overtake it. Unless it is a file
 * for which the line was too slow: then they may well get through, and would wait behind it for ever.
 */
export const afterCut = (_row: OutboxRow, { code }: ChatApiResult<unknown>, now: number): Partial<OutboxRow> => ({
  state: 'queued',
  ...(code === 'upload_timeout' && { nextAttemptAt: now + STEP_ASIDE_MS }),
})
