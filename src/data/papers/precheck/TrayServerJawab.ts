import type { LanguageMap } from '#core/config/languages.ts'

/** A place on a photo, in shares of its width and height. */
export interface PhotoRegion {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** Green, red, junk; or unknown: not checked, failed or not understood. */
export type TrayServerFaisla = 'hari' | 'laal' | 'kooda' | 'anjaan'

export interface TrayPannaPehchan {
  readonly isBeer: boolean
  /** Of the bottles on the page; 0 for beer. */
  readonly sizeMl: number
}

/** A paper that goes to the desk although nobody could judge it: its money waits. */
export interface PaperReviewDelivery {
  readonly reason: string
  /** Which photo was meant, and its SHA-256. */
  readonly photoPath: string
  readonly sha: string
}

/** What became of asking the server about one page. */
export interface TrayServerJawab {
  readonly verdict: TrayServerFaisla
  /** In the server's words, or why there is no answer. */
  readonly why?: string
  /** Of an answer other than 200. */
  readonly httpStatus?: number
  readonly lineTexts: readonly LanguageMap[]
  /** What each line is about, as "B4:amount". May be longer than `lineTexts`. */
  readonly lineChecks: readonly string[]
  readonly lineRegions: readonly (PhotoRegion | undefined)[]
  readonly passedChecks: readonly string[]
  readonly pageIdentity?: TrayPannaPehchan
  readonly reviewDelivery?: PaperReviewDelivery
  readonly actionLabel?: LanguageMap
  readonly actionCode?: string
  /** Why this is no page at all, and of which bytes that was said. */
  readonly setAsideWhy?: string
  readonly setAsideSha?: string
}

const NOTHING_SAID = { lineTexts: [], lineChecks: [], lineRegions: [], passedChecks: [] }

export const jawab = (verdict: TrayServerFaisla, more: Partial<TrayServerJawab> = {}): TrayServerJawab => ({
  ...NOTHING_SAID,
  verdict,
  ...more,
})

/** No verdict. */
export const anjaan = (why: string, more: Partial<TrayServerJawab> = {}): TrayServerJawab =>
  jawab('anjaan', { why, ...more })

const PASSING_STATUSES: readonly unknown[] = [408, 429, 502, 503, 504]

/** What asking once more may well mend. */
export function isTransient({ verdict, why = '', httpStatus }: TrayServerJawab): boolean {
  if (verdict !== 'anjaan') return false
  return why === 'http' ? PASSING_STATUSES.includes(httpStatus) : ['timeout', 'network', 'precheck_busy'].includes(why)
}
