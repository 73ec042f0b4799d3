import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import type { GalleryPhoto } from '#data/chat/chat/gallery.ts'
import type { PenResult } from '#features/papers/pen/screens.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A photo that stands in no chat, such as a page of the register. It can't be answered, nor drawn on. */
interface PagePhoto {
  readonly attachment: ChatAttachment
  readonly senderName: string
  readonly createdAt: Date | undefined
}

export type ViewedPhoto = GalleryPhoto | PagePhoto

export interface ViewedPhotos {
  /** Observable: what comes or goes meanwhile is followed. */
  readonly photos: () => readonly ViewedPhoto[]
  readonly first: ViewedPhoto
  /** Fetches what lies before the oldest photo. false: nothing more could be had. */
  readonly loadOlder?: () => Promise<boolean>
  readonly onReply?: (photo: GalleryPhoto) => void
  /** Sends what was drawn on a photo. */
  readonly onDrawn?: (photo: GalleryPhoto, drawing: PenResult) => Promise<void>
}

/** Photos on the whole screen, with who has sent them and when. */
export const chatPhotoViewer = defineScreen<ViewedPhotos>(() => import(`./V2PhotoViewer.tsx`))
