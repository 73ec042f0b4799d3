import { open } from '../stack/open.tsx'
import { photoViewer } from './doors.ts'
import type { PhotoViewerProps } from './PhotoViewer.tsx'

/** How far each kind of photo grows, and what drag closes it: `openPhotos({ photos, ...photoKinds.receipt })`. */
export const photoKinds = {
  chat: { maxZoom: 4, zoomFrom: 'cover', closeBy: { distance: 120, speed: 250 } },
  /** One photo of a chat, alone. */
  single: { maxZoom: 4, zoomFrom: 'cover', closeBy: { speed: 250 } },
  product: { maxZoom: 3, zoomFrom: 'cover', closeBy: { distance: 140, speed: 700 } },
  receipt: { maxZoom: 3, zoomFrom: 'cover' },
  record: { maxZoom: 4 },
  receiptPreview: { maxZoom: 5, doubleTapZoom: 2.5 },
} as const satisfies Record<string, Partial<PhotoViewerProps>>

/** Ends when the viewer is closed. */
export const openPhotos = (viewer: PhotoViewerProps): Promise<void> => open(photoViewer, viewer)
