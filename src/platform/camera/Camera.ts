/** `denied` stays so until the user allows it in the browser's settings. */
export type NoCamera = 'denied' | 'missing'

interface FileWish {
  readonly many?: boolean
  /** Opens the phone's camera app instead, where it can. */
  readonly camera?: boolean
  /** Besides photos. */
  readonly pdfs?: boolean
  /** In place of photos. */
  readonly spreadsheets?: boolean
  /** Files of every kind. */
  readonly any?: boolean
}

/** A camera whose picture is on. Stop it, or the phone's light stays on. */
export interface LiveCamera {
  readonly picture: MediaStream
  /** As large as the camera gives it. */
  takePhoto(): Promise<Blob>
  /** Missing where the phone has no lamp that a page may switch. */
  readonly light?: (isOn: boolean) => Promise<void>
  /** Keeps focus and exposure as they are, or lets them go. false where the phone can't keep both. */
  hold(isHeld: boolean): Promise<boolean>
  stop(): void
}

/** How finely the camera draws its picture, from the finest down. */
export const cameraSizes = ['max', 'ultraHigh', 'veryHigh', 'high'] as const
export type CameraSize = (typeof cameraSizes)[number]

export interface Camera {
  /** Also tells what may pass: `busy` while another app has the camera, `tooLarge` for a size that it refuses. */
  openAs(size: CameraSize): Promise<LiveCamera | NoCamera | 'busy' | 'tooLarge'>
  /** The one on the phone's back. Opening it ends an earlier picture. */
  open(): Promise<LiveCamera | NoCamera>
  /** The phone's own picker; only right after a tap. */
  chooseFiles(wish?: FileWish): Promise<File[]>
}
