import { usePhoto } from '../photos/usePhoto.ts'
import styles from './V2ChatAvatar.module.css'

/** No photo is drawn larger than this, nor worth making smaller. */
const decodeWidth = (size: number) => Math.min(512, Math.max(32, Math.round(size * devicePixelRatio)))

/** Over the drawn avatar, which is seen until the photo is there, and for good when it can't be had. */
export default function AvatarPhoto({ url, size }: { url: string; size: number }) {
  const { address, refuse } = usePhoto(url, decodeWidth(size))
  return address && <img className={styles.photo} src={address} alt="" decoding="async" onError={refuse} />
}
