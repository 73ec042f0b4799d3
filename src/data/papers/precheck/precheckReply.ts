/*
 * Turns the server's raw answer about one photographed page into a `TrayServerJawab`.
 * `parsePrecheckReply` first refuses a wrong shape or contract, then `verdictOf` branches by
 * verdict: green and red read their lines through `linesOf`, and an unchecked page may still be
 * offered to the desk through `reviewDeliveryOf`. Only an answer that stays green or red gains
 * passed checks and the page's identity. Nothing is kept between calls.
 */
import type { AppConfig } from '#core/config/AppConfig.ts'
import { languageMapOf } from '#core/config/languageMap.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { reviewDeliveryOf } from './paperReviewDelivery.ts'
import { anjaan, jawab, type PhotoRegion, type TrayPannaPehchan, type TrayServerJawab } from './TrayServerJawab.ts'

/** What was asked, as far as the answer's meaning depends on it. */
export interface JudgedPhoto {
  /**
   * Only `auto` and `sale_sheet` let a red answer set the photo aside as no page.
   */
  readonly kind: string
  readonly path: string
  readonly sha: string
  /** The phone found nothing wrong with the photo itself. */
  readonly qualityOk: boolean
}

const NO_PAGE: readonly unknown[] = ['photo_not_document', 'photo_not_sale_sheet']
const MARKS: readonly unknown[] = ['B1', 'B2', 'B4']

/** Reads what the server has found on a page. What can't be understood is no verdict, and never a good one. */
export function parsePrecheckReply(
  reply: unknown,
  photo: JudgedPhoto,
  config: Pick<AppConfig, 'feature'>,
): TrayServerJawab {
  if (!isJsonObject(reply)) return anjaan('bad_json')
  if (reply.contract !== 'tray-precheck-v1') return anjaan('contract')
  const answer = verdictOf(reply, photo, config)
  // Tested on the answer, not on `reply.verdict`: a green or red that was turned into `anjaan`
  // must not carry passed checks either.
  if (answer.verdict === 'anjaan' || answer.verdict === 'kooda') return answer
  const pageIdentity = identityOf(reply.page)
  const passedChecks = objectsOf(reply.checks)
    .filter(({ id, result }) => result === 'pass' && MARKS.includes(id))
    .map(({ id }) => String(id))
  return { ...answer, passedChecks, ...(pageIdentity && { pageIdentity }) }
}

function verdictOf(reply: JsonObject, photo: JudgedPhoto, config: Pick<AppConfig, 'feature'>): TrayServerJawab {
  const why = reply.why === undefined || reply.why === null ? undefined : String(reply.why)
  if (reply.verdict === 'green') return greenOf(reply)
  if (reply.verdict === 'junk') return jawab('kooda', { why: why ?? '' })
  if (reply.verdict === 'red') return redOf(reply, photo)
  // A verdict this code doesn't know becomes the reason: `maybe` gives `anjaan` with why `maybe`,
  // a missing one gives `no_verdict`.
  if (reply.verdict !== 'not_checked') return anjaan(String(reply.verdict ?? 'no_verdict'))
  const reviewDelivery = reviewDeliveryOf(reply, photo, config)
  return reviewDelivery ? anjaan('review_required', { reviewDelivery }) : anjaan(why ?? 'not_checked')
}

function greenOf(reply: JsonObject): TrayServerJawab {
  const warnings = Array.isArray(reply.warnings) ? reply.warnings : []
  if (warnings.includes('photo_quality_not_checked')) return anjaan('photo_quality_not_checked')
  const isSoft = (warning: unknown) => typeof warning === 'string' && warning.startsWith('soft_')
  // `soft_b3` becomes `B3`, the upper-case form that `linesOf` gives its checks; otherwise the two
  // would never match. The set folds repeats.
  const soft = new Set(warnings.filter(isSoft).map((warning) => warning.slice('soft_'.length).toUpperCase()))
  const lines = linesOf(reply.softened_lines).filter(({ check }) => soft.has(check))
  // Softened checks without a line of words go last, so that texts, checks and regions keep the
  // same index for the lines before them. With B1 explained and B3 not, the checks are B1 and B3,
  // and the texts hold one entry.
  const silent = [...soft].filter((check) => !lines.some((line) => line.check === check))
  return jawab('hari', {
    lineTexts: lines.map(({ text }) => text),
    lineChecks: [...lines.map(({ check }) => check), ...silent],
    lineRegions: [...lines.map(({ region }) => region), ...silent.map(() => undefined)],
  })
}

function redOf(reply: JsonObject, { kind, path, sha }: JudgedPhoto): TrayServerJawab {
  const lines = linesOf(reply.lines)
  if (lines.length === 0) return anjaan('red_without_lines')
  const action = isJsonObject(reply.action) ? reply.action : {}
  const actionLabel = languageMapOf(action.label)
  // Setting aside needs a path and a well-formed hash, since the hash ties the refusal to exactly
  // these bytes.
  const isNoPage =
    (kind === 'auto' || kind === 'sale_sheet') && path !== '' && isSha256(sha) && NO_PAGE.includes(reply.why)
  return jawab('laal', {
    lineTexts: lines.map(({ text }) => text),
    lineChecks: lines.map(({ check, column }) => (column ? `${check}:${column}` : check)),
    lineRegions: lines.map(({ region }) => region),
    ...(actionLabel && { actionLabel }),
    ...(typeof action.code === 'string' && { actionCode: action.code }),
    ...(typeof reply.why === 'string' && { why: reply.why }),
    ...(isNoPage && { setAsideWhy: String(reply.why), setAsideSha: sha }),
  })
}

/**
 * Lines without usable words are dropped whole, which keeps the lists built from them in step; a
 * red answer that loses all of them here ends as `red_without_lines`.
 */
const linesOf = (lines: unknown) =>
  objectsOf(lines).flatMap(({ text: words, params }) => {
    const text = languageMapOf(words)
    const { check, column, region } = isJsonObject(params) ? params : ({} as JsonObject)
    if (!text) return []
    return {
      text,
      check: trimmed(check).toUpperCase(),
      column: trimmed(column).toLowerCase(),
      region: regionOf(region),
    }
  })

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

const objectsOf = (list: unknown): JsonObject[] => (Array.isArray(list) ? list.filter(isJsonObject) : [])

/** A strip or a spot that nobody would see is none, nor is what leaves the photo. */
function regionOf(region: unknown): PhotoRegion | undefined {
  const values = Array.isArray(region) ? region : isJsonObject(region) ? [region.x, region.y, region.w, region.h] : []
  // `Number.isFinite` converts nothing, so a number sent as text refuses the place, as does a
  // missing `h`.
  if (values.length !== 4 || !values.every(Number.isFinite)) return undefined
  const [x, y, width, height] = values as [number, number, number, number]
  // The margin forgives rounding: a sum of 1.00005 still counts as inside, 1.1 doesn't.
  const isInside = x >= 0 && y >= 0 && x + width <= 1.0001 && y + height <= 1.0001
  return width > 0.01 && height > 0.01 && isInside ? { x, y, width, height } : undefined
}

function identityOf(page: unknown): TrayPannaPehchan | undefined {
  if (!isJsonObject(page)) return undefined
  if (page.set === 'beer') return { isBeer: true, sizeMl: 0 }
  const size = page.size_ml
  // Whole sizes from 1 to 5000 pass, both ends included; another size on a non-beer page leaves it
  // without an identity, while beer needs no size.
  const isSize = Number.isInteger(size) && (size as number) >= 1 && (size as number) <= 5000
  return page.set === 'non_beer' && isSize ? { isBeer: false, sizeMl: size as number } : undefined
}
