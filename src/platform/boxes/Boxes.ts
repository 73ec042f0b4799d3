export type BoxValue = string | Blob

/** Named stores on the phone's disk. A write is on the disk when its promise ends. */
export interface Boxes {
  open(name: string): Box
  /** Deletes these entries in every box. */
  deleteAll(isMeant: (key: string) => boolean): Promise<void>
}

export interface Box {
  get(key: string): Promise<BoxValue | undefined>
  put(key: string, value: BoxValue): Promise<void>
  /** All of them, or none; `undefined` deletes. */
  putAll(entries: Readonly<Record<string, BoxValue | undefined>>): Promise<void>
  delete(key: string): Promise<void>
  keys(): Promise<string[]>
  /** Entries whose key starts so, ordered by key. */
  withPrefix(prefix: string): Promise<[key: string, value: BoxValue][]>
  clear(): Promise<void>
}
