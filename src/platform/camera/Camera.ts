/** `denied` stays so until the user allows it in the browser's settings. */
export type NoCamera = 'denied' | 'missing'

export interface FileWish {
  readonly many?: boolean
  /** Opens the phone's camera app instead, where it can. */
  readonly camera?: boolean
  /** Besides photos. */
  readonly pdfs?: boolean
}

/** A camera whose picture is on. Stop it, or the phone's light stays on. */
export interface LiveCamera {
  readonly picture: MediaStream
  /** As large as the camera gives it. */
  takePhoto(): Promise<Blob>
  stop(): void
}

export interface Camera {
  /** The one on the phone's back. Opening it ends an earlier picture. */
  open(): Promise<LiveCamera | NoCamera>
  /** The phone's own picker; only right after a tap. */
  chooseFiles(wish?: FileWish): Promise<File[]>
}
