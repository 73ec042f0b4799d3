import { useEffect, useState } from 'react'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './V2ChatAvatar.module.css'

/** Over the drawn avatar, which is seen until the photo is there, and for good when it can't be had. */
export default function AvatarPhoto({ url }: { url: string }) {
  const loader = useApp().get(ReviewPhotoLoader)
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let made = ''
    let isWanted = true
    const show = (photo: Blob) => {
      if (!isWanted) return
      made = URL.createObjectURL(photo)
      setAddress(made)
    }
    loader.load(url).then(show, () => {})
    return () => {
      isWanted = false
      URL.revokeObjectURL(made)
    }
  }, [loader, url])
  return address && <img className={styles.photo} src={address} alt="" onError={() => setAddress(undefined)} />
}
