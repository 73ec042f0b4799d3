import { addDays, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import type { EvidenceResult } from '#data/papers/evidence/EvidenceResult.ts'
import type { DayBundle } from '#data/papers/evidence/evidenceRecords.ts'

/** Closed with its papers; still open; or nobody has said. */
export type DayBundleHaal = 'sealed' | 'khula' | 'pataNahi'

export interface DayResult {
  readonly day: IsoDay
  readonly haal: DayBundleHaal
  readonly pages: number
}

/** A longer range isn't looked at day by day. */
export const MOST_DAYS = 62

export const daysIn = (from: IsoDay, to: IsoDay): readonly IsoDay[] =>
  Array.from({ length: Math.max(0, daysBetween(from, to) + 1) }, (_, at) => addDays(from, at))

/** `answer` is missing when it couldn't be read. */
export function dayResult(day: IsoDay, answer: EvidenceResult<DayBundle> | undefined): DayResult {
  if (answer?.ok) {
    const { sealedAt, bundleHash, pages } = answer.value
    return { day, haal: sealedAt && bundleHash ? 'sealed' : 'khula', pages: pages.length }
  }
  return { day, haal: answer?.error.httpStatus === 404 ? 'khula' : 'pataNahi', pages: 0 }
}

/** What the days come to. */
export function jaanchSaar(results: readonly DayResult[]) {
  const having = (haal: DayBundleHaal) => results.filter((one) => one.haal === haal)
  const sealed = having('sealed')
  return {
    sealed: sealed.length,
    open: having('khula')
      .map(({ day }) => day)
      .sort(),
    pages: sealed.reduce((sum, { pages }) => sum + pages, 0),
    unknown: having('pataNahi').length,
  }
}
export type JaanchSaar = ReturnType<typeof jaanchSaar>
