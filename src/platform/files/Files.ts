export interface FileEntry {
  readonly path: string
  readonly size: number
  /** Milliseconds since 1970. */
  readonly changedAt: number
}

/**
 * The app's own files. Paths are relative, parts joined by "/". A file is there whole or not at all, and an empty one
 * counts as none.
 */
export interface Files {
  write(path: string, content: Blob | Uint8Array<ArrayBuffer> | string): Promise<void>
  /** The answer reads from the disk when it is used: deleting or replacing the file ends it. */
  read(path: string): Promise<Blob | undefined>
  /** Every file below the folder, however deep. */
  list(folder?: string): Promise<FileEntry[]>
  /** Deleting what isn't there is no error. */
  delete(path: string): Promise<void>
}
