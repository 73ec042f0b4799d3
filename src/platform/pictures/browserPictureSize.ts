import type { PictureSize } from './PictureSize.ts'

/** Asks the browser itself: it finds sizes where the first bytes of a picture tell none, or another one. */
export const browserPictureSize: PictureSize = async (picture) => {
  const address = URL.createObjectURL(picture)
  const image = new Image()
  try {
    const isShown = await new Promise<boolean>((end) => {
      image.onload = () => end(true)
      image.onerror = () => end(false)
      image.src = address
    })
    return isShown ? { width: image.naturalWidth, height: image.naturalHeight } : undefined
  } finally {
    URL.revokeObjectURL(address)
  }
}
