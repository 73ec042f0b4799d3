import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './BubbleAttachments.module.css'

/** A photo that hasn't left the phone, made small: a camera's own takes fifty megabytes of memory. */
export function LocalPhoto({ path }: { path: string }) {
  const app = useApp()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const show = async () => {
      const photo = await app.platform.files.read(path)
      if (!photo || !isWanted) return
      const width = Math.ceil(236 * devicePixelRatio)
      const small = await reducePhoto(app.get(PhotoWorker), photo, { width }).catch(() => photo)
      if (!isWanted) return
      const shown = app.get(PhotoAddresses).take(small)
      release = shown.release
      setAddress(shown.address)
    }
    void show()
    return () => {
      isWanted = false
      release()
    }
  }, [app, path])
  return address ? <img className={styles.local} src={address} alt="" /> : <span className={styles.local} />
}
