import { isPdfPath } from '#core/files/isPdf.ts'
/** One page of a bill or gate pass. It lies on the phone's disk before anybody sees it. */
export interface ParchaFile {
  readonly path: string
  /** Reads from the disk when it is used. */
  readonly file: Blob
  /** The user has kept it although it is hard to read. */
  readonly isKeptAnyway: boolean
}

export const MOST_BILL_PAGES = 10

/** `file` is what lies under the path. */
export function parchaFile(path: string, file: Blob, isKeptAnyway = false): ParchaFile {
  const type = isPdfPath(path) ? 'application/pdf' : 'image/jpeg'
  return { path, file: file.type === type ? file : file.slice(0, file.size, type), isKeptAnyway }
}

export const placesOfKept = (pages: readonly ParchaFile[]): readonly number[] =>
  pages.flatMap(({ isKeptAnyway }, at) => (isKeptAnyway ? [at] : []))
