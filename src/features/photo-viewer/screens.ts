import type { GalleryPhoto } from '#data/chat/gallery.ts'
import type { PenResult } from '#features/pen/screens.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ViewedPhotos {
  /** Observable: what comes or goes meanwhile is followed. */
  readonly photos: () => readonly GalleryPhoto[]
  readonly first: GalleryPhoto
  /** Fetches what lies before the oldest photo. false: nothing more could be had. */
  readonly loadOlder?: () => Promise<boolean>
  readonly onReply?: (photo: GalleryPhoto) => void
  /** Sends what was drawn on a photo. */
  readonly onDrawn?: (photo: GalleryPhoto, drawing: PenResult) => Promise<void>
}

/** The photos of a chat on the whole screen. */
export const chatPhotoViewer = defineScreen<ViewedPhotos>(() => import(`./V2PhotoViewer.tsx`))
