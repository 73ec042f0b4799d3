/** One page of a bill or gate pass. It lies on the phone's disk before anybody sees it. */
export interface ParchaFile {
  readonly path: string
  /** Reads from the disk when it is used. */
  readonly file: Blob
  /** The user has kept it although it is hard to read. */
  readonly isKeptAnyway: boolean
}

export const MOST_PAGES = 10

export const isPdf = ({ path }: ParchaFile): boolean => path.toLowerCase().endsWith('.pdf')
