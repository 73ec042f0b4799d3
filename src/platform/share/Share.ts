export interface Shared {
  readonly text?: string
  readonly title?: string
  readonly file?: File
}

export interface Share {
  /** The phone's share sheet, else a download. */
  share(what: Shared): Promise<'done' | 'cancelled' | 'failed'>
  /** Into the phone's downloads. */
  download(file: File): Promise<'done' | 'failed'>
}

export interface Links {
  /** Opens an address outside the app; false when the browser refused. */
  open(address: string): boolean
}
