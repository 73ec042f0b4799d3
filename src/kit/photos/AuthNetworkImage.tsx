import { type CSSProperties, type ReactNode, useState } from 'react'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { useApp } from '#l10n/useApp.ts'
import { Ring } from '../controls/Ring.tsx'
import styles from './AuthNetworkImage.module.css'
import { ReviewPhotoError } from './ReviewPhotoError.tsx'
import { usePhoto } from './usePhoto.ts'

export interface AuthNetworkImageProps {
  /** From "/api" on, or a full address. */
  url: string
  /** In CSS pixels; without them as large as its place. */
  width?: number | undefined
  height?: number | undefined
  fit?: 'cover' | 'contain'
  /** Which part stays when `cover` cuts something off. */
  position?: string
  /** Until the photo is there: a ring unless given. */
  placeholder?: ReactNode
  /** Unless given, a grey box that offers another try. */
  error?: ReactNode | ((retry: () => void) => ReactNode)
  /** In pixels of the screen. Lists need it: a page of 12 megapixels takes fifty megabytes. */
  decodeWidth?: number | undefined
  /** Once the photo is seen. */
  onLoaded?: (photo: Blob) => void
  /** Read aloud. Without it the photo counts as decoration. */
  alt?: string
  testId?: string
}

/** A photo of our server, fetched with the sign-in; one of any other server without it. */
export function AuthNetworkImage(props: AuthNetworkImageProps) {
  const isPrivate = useApp().get(ReviewPhotoLoader).isPrivate(props.url)
  const { width, height, testId } = props
  return (
    <span className={styles.box} style={{ width, height }} data-testid={testId}>
      {isPrivate ? <PrivatePhoto {...props} /> : <OpenPhoto key={props.url} {...props} />}
    </span>
  )
}

export { AuthNetworkImage as ReviewPhoto }

function PrivatePhoto({ url, decodeWidth, onLoaded, ...props }: AuthNetworkImageProps) {
  const { photo, address, failed, isBroken, retry, refuse } = usePhoto(url, decodeWidth)
  const [seen, setSeen] = useState<Blob>()
  if (isBroken && (props.error === undefined || typeof props.error === 'function')) return <ReviewPhotoError />
  if (failed) return <PhotoFault error={props.error} retry={retry} />
  if (!photo || !address) return props.placeholder ?? <Waiting />
  const tell = () => {
    if (photo === seen) return
    setSeen(photo)
    onLoaded?.(photo)
  }
  return <Picture {...props} address={address} onLoad={tell} onError={refuse} />
}

const Waiting = () => (
  <span className={styles.waiting}>
    <Ring size={24} />
  </span>
)

function OpenPhoto({ url, ...props }: AuthNetworkImageProps) {
  const [tries, setTries] = useState(0)
  const [failedTry, setFailedTry] = useState<number>()
  if (failedTry === tries) return <PhotoFault error={props.error} retry={() => setTries(tries + 1)} />
  return <Picture key={tries} {...props} address={url} onError={() => setFailedTry(tries)} />
}

interface PictureProps extends Pick<AuthNetworkImageProps, 'fit' | 'position' | 'alt'> {
  address: string
  onLoad?: () => void
  onError: () => void
}

const Picture = ({ address, fit = 'contain', position, alt = '', onLoad, onError }: PictureProps) => (
  <img
    className={styles.picture}
    src={address}
    alt={alt}
    style={{ objectFit: fit, objectPosition: position } satisfies CSSProperties}
    draggable={false}
    decoding="async"
    referrerPolicy="no-referrer"
    onLoad={onLoad}
    onError={onError}
  />
)

const PhotoFault = ({ error, retry }: { error: AuthNetworkImageProps['error']; retry: () => void }) => {
  if (error === undefined) return <ReviewPhotoError onRetry={retry} />
  return typeof error === 'function' ? error(retry) : error
}
