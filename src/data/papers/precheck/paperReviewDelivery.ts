import type { AppConfig } from '#core/config/AppConfig.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { isReviewDeliveryOn, PAPER_SOURCE, REVIEW_CONTRACT } from '#data/chat/chat/paperReview.ts'
import type { JudgedPhoto } from './precheckReply.ts'
import type { PaperReviewDelivery } from './TrayServerJawab.ts'

const CHECKS: readonly unknown[] = 'A1 A2 A3 A4 A5 B1 B2 B3 B4 C1 C2 C3 C4'.split(' ')

/** Which papers may go to the desk unjudged: reason, kind, and why there was no verdict. */
const AGREED: readonly (readonly [reason: string, kind: string, why: string])[] = [
  ['liquor_type_unresolved', 'sale_sheet', 'liquor_type_recheck'],
  ['liquor_type_unresolved', 'invoice', 'liquor_type_recheck'],
  ['document_checks_pending', 'invoice', 'invoice_fields_not_checked'],
  ['document_checks_pending', 'gate_pass', 'gate_pass_fields_awaiting_owner_samples'],
  ['document_type_unresolved', 'unknown', 'paper_kind_not_determined'],
]

/** Whether a page without a verdict may go to the desk. The slightest doubt in the answer keeps it here. */
export function reviewDeliveryOf(
  reply: JsonObject,
  { qualityOk, path, sha }: JudgedPhoto,
  config: Pick<AppConfig, 'feature'>,
): PaperReviewDelivery | undefined {
  const delivery = reply.review_delivery
  if (!isReviewDeliveryOn(config) || !qualityOk || !path || !isSha256(sha)) return undefined
  if (!isJsonObject(delivery)) return undefined
  const { reason } = delivery
  const isOffered =
    delivery.contract === REVIEW_CONTRACT &&
    delivery.state === 'review_required' &&
    delivery.can_deliver_source === true &&
    delivery.financial_status === 'blocked' &&
    reply.classification === 'detected' &&
    AGREED.some((agreed) => agreed[0] === reason && agreed[1] === reply.kind && agreed[2] === reply.why)
  const isClean =
    areHarmless(reply.checks, (id, why) => isRecheck(reason, id, why)) &&
    areHarmless(reply.desk_only, (id, why) => id === 'C3' && why === 'goods_not_matched_before_sending') &&
    holdsOnly(reply.warnings, ['closed_day_not_checked']) &&
    holdsOnly(reply.not_in_precheck, ['C1', 'C2', 'C3', 'C4']) &&
    holdsOnly(reply.lines, []) &&
    (reply.action === undefined || reply.action === null)
  return isOffered && isClean ? { reason: String(reason), photoPath: path, sha } : undefined
}

/** What the message carries. undefined: the photo is no longer the one that was meant. */
export function reviewMetadata(
  { reason, photoPath, sha }: PaperReviewDelivery,
  path: string,
  sha256: string,
): JsonObject | undefined {
  if (photoPath !== path || sha !== sha256) return undefined
  return {
    paper_review: { contract: REVIEW_CONTRACT, mode: 'hold_only', reason },
    [PAPER_SOURCE]: { source_id: path, sha256 },
  }
}

const isRecheck = (reason: unknown, id: unknown, why: unknown) =>
  reason === 'liquor_type_unresolved' && id === 'B3' && (why === undefined || why === 'liquor_type_recheck')

const holdsOnly = (list: unknown, known: readonly unknown[]) =>
  list === undefined || (Array.isArray(list) && list.every((entry) => known.includes(entry)))

/** Each check is known, stands there once, and has passed; or `mayWait` knows why it hasn't been done. */
function areHarmless(list: unknown, mayWait: (id: unknown, why: unknown) => boolean): boolean {
  if (list === undefined) return true
  if (!Array.isArray(list)) return false
  const seen = new Set<unknown>()
  return list.every((check) => {
    if (!isJsonObject(check) || !CHECKS.includes(check.id) || seen.has(check.id)) return false
    seen.add(check.id)
    const { id, result, detail = {} } = check
    if (!isJsonObject(detail)) return false
    return result === 'pass' || (result === 'not_checked' && mayWait(id, detail.why))
  })
}
