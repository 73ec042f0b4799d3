/*
 * Turns the phone's result and the server's reply into the marks for one photo. Failures come
 * first, and the green ones follow only if their feature is on. `markKey` brings the codes of both
 * sides to one form, so that they can be looked up in `fieldBoxes` and compared with each other.
 */
import type { AppConfig } from '#core/config/AppConfig.ts'
import type { PhotoRegion } from '#data/papers/precheck/TrayServerJawab.ts'
import type { Panna } from './Panna.ts'
import { phoneCodes } from './phoneQuality.ts'

/** A mark over the photo. Without a region it is told in words. */
export interface TrayNishan {
  readonly code: string
  readonly green: boolean
  readonly region: PhotoRegion | undefined
}

/**
 * B and C codes of one field share a box. B3 and C3 have no entry, so their region can come only
 * from the reply's `lineRegions`.
 */
const FIELDS: Readonly<Record<string, string>> = { B1: 'B1', C1: 'B1', B2: 'B2', C2: 'B2', B4: 'B4', C4: 'B4' }

/** Under which name the phone has looked for the place of a check: "C4:amount" is "B4:amount". */
export function markKey(check: string): string | undefined {
  const [code = '', column] = check.split(':')
  const field = FIELDS[code.toUpperCase()]
  return field && column ? `${field}:${column.toLowerCase()}` : field
}

export function marksOf(page: Panna, config: Pick<AppConfig, 'feature'>): readonly TrayNishan[] {
  const { phoneResult, serverReply: reply, fieldBoxes } = page
  const marks: TrayNishan[] = []
  const found = (check: string) => {
    const key = markKey(check)
    // Tries the column first, then the whole field: without a box for "B4:amount" the one for "B4"
    // is used.
    return key && (fieldBoxes[key] ?? fieldBoxes[key.split(':')[0]!])
  }
  if (phoneResult && phoneResult !== 'theek') {
    marks.push({ code: phoneCodes[phoneResult].split('.')[0]!, green: false, region: undefined })
  }
  for (const [index, code] of (reply?.lineChecks ?? []).entries()) {
    // `index` ties a check to its region, so empty codes are skipped here and not filtered out
    // before the loop.
    const region = reply?.lineRegions[index] ?? (found(code) || undefined)
    if (code) marks.push({ code, green: false, region })
  }
  if (!reply || !config.feature('precheck_green_boxes')) return marks
  // Holds whole fields: a failed "C4:amount" puts "B4" in the set, and no part of that field turns
  // green.
  const red = new Set(reply.lineChecks.map((check) => markKey(check)?.split(':')[0]))
  for (const code of reply.passedChecks) {
    const key = markKey(code)
    // No falling back to the whole field here: a passed check without its own box gets no mark.
    const region = key && !red.has(key.split(':')[0]) ? fieldBoxes[key] : undefined
    if (region) marks.push({ code, green: true, region })
  }
  return marks
}
