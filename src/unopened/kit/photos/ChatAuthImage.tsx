import { AuthNetworkImage, type AuthNetworkImageProps } from '#kit/photos/AuthNetworkImage.tsx'

interface ChatPhoto {
  readonly url: string
  /** In pixels; 0 when the record doesn't say. */
  readonly width: number
  readonly height: number
}

const LARGEST = { width: 250, height: 360 }

/** As large as a photo stands in a message: its own size, or what fits. */
function chatPhotoSize({ width, height }: ChatPhoto) {
  if (width <= 0 || height <= 0) return { width: 250, height: 190, fit: 'cover' } as const
  const scale = Math.min(1, LARGEST.width / width, LARGEST.height / height)
  return { width: Math.round(width * scale), height: Math.round(height * scale), fit: 'contain' } as const
}

/** A photo of a message. */
export const ChatAuthImage = ({
  photo,
  ...more
}: { photo: ChatPhoto } & Pick<AuthNetworkImageProps, 'onLoaded' | 'error'>) => (
  <AuthNetworkImage
    url={photo.url}
    {...chatPhotoSize(photo)}
    decodeWidth={Math.ceil(chatPhotoSize(photo).width * devicePixelRatio)}
    {...more}
  />
)
