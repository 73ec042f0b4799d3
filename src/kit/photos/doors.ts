import type { TakenPhoto } from '#core/photos/PhotoScreens.ts'
import { defineScreen } from '../stack/defineScreen.ts'
import type { CropPageProps } from './CropPage.tsx'
import type { PhotoCameraProps } from './PhotoCamera.tsx'
import type { PhotoViewerProps } from './PhotoViewer.tsx'

/** `open(photoCamera, { overlay })` answers the photo as the camera gave it. */
export const photoCamera = defineScreen<PhotoCameraProps, TakenPhoto>(() => import(`./PhotoCamera.tsx`))

/** `open(cropPage, { photo })` answers what was cut out. */
export const cropPage = defineScreen<CropPageProps, Blob>(() => import(`./CropPage.tsx`))

export const photoViewer = defineScreen<PhotoViewerProps>(() => import(`./PhotoViewer.tsx`))
