import type { CameraSize } from '#platform/camera/Camera.ts'

export interface ScanCameraInput {
  readonly title: string
  readonly subtitle?: string
  /** With which the first try to open the camera is made: the finest unless said. */
  readonly size?: CameraSize
  /** Takes a page by itself once it is seen well. The user can switch it off. */
  readonly autoCapture: boolean
  /** Collects pages until the user has done, or there are so many. Without it one page ends the camera. */
  readonly maxPages?: number
  /** After a page the next one is taken by itself only when the view has changed by more, in grey levels; 0: at once. */
  readonly sameViewMax?: number
  /** Hears each page that is kept, while the camera stays open. */
  readonly onPage?: (path: string) => void
  /** Whether a sheet is in view. Without it everything may be one. */
  readonly paperCheck?: (frame: Blob) => Promise<boolean>
  /** Whether to refuse a page that was just taken. */
  readonly pageCheck?: (photo: Blob, isSteady: boolean) => Promise<boolean>
  /** For the logs. */
  readonly onEvent?: (name: string, fields: Readonly<Record<string, unknown>>) => void
}
