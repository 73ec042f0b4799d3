/** The register has its beer apart. */
export type PageSet = 'beer' | 'non_beer'
export const PAGE_SETS: readonly PageSet[] = ['beer', 'non_beer']

/** So many pages the server takes at once. */
export const PAGES_PER_JOB = 5

export interface PhotoJobYojana {
  readonly vargh: PageSet
  /** Which of its set, from 0. */
  readonly panne: readonly number[]
  /** How many pages of both sets come before. */
  readonly dikhOffset: number
}

/** Cuts the pages of both sets into what is sent together. */
export function planPhotoJobs(beer: number, others: number): PhotoJobYojana[] {
  const counts = { beer, non_beer: others }
  let dikhOffset = 0
  return PAGE_SETS.flatMap((vargh) => {
    const jobs: PhotoJobYojana[] = []
    for (let start = 0; start < counts[vargh]; start += PAGES_PER_JOB) {
      const length = Math.min(PAGES_PER_JOB, counts[vargh] - start)
      jobs.push({ vargh, panne: Array.from({ length }, (_, at) => start + at), dikhOffset })
      dikhOffset += length
    }
    return jobs
  })
}
