/*
 * Reads a photo from the phone's files, reduces it, and shows it through an address that is given
 * back when the photo goes. Until then an empty piece of the same class holds its place. The shape
 * follows from the natural size, known once the picture has loaded.
 */
import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { bubblePhotoSize } from '#data/chat/chat/album.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './BubbleAttachments.module.css'

/**
 * A photo that hasn't left the phone, made small: a camera's own takes fifty megabytes of memory. It has the size that it
 * will have when it comes back from the server.
 */
export function LocalPhoto({ path, cover }: { path: string; cover?: boolean }) {
  const app = useApp()
  const [address, setAddress] = useState<string>()
  const [size, setSize] = useState({ width: 0, height: 0 })
  useEffect(() => {
    // Reading and reducing take time, and the component may be gone or have another path when they
    // end. It is asked after each wait.
    let isWanted = true
    let release = () => {}
    const show = async () => {
      const photo = await app.platform.files.read(path)
      if (!photo || !isWanted) return
      // 236 points in the screen's own pixels: 708 at a ratio of 3.
      const width = Math.ceil(236 * devicePixelRatio)
      // If it can't be made smaller, the whole photo is shown.
      const small = await reducePhoto(app.get(PhotoWorker), photo, { width }).catch(() => photo)
      if (!isWanted) return
      // Taken only after the last check: the cleanup has already run for an unwanted photo, and
      // nobody would release its address.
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
  // Starts from 0 by 0 and is worked out again after `measure`.
  const { width, height } = bubblePhotoSize(size)
  const shape = cover
    ? { className: styles.cover }
    : { className: styles.local, style: { aspectRatio: `${width} / ${height}` } }
  const measure = ({ naturalWidth, naturalHeight }: HTMLImageElement) =>
    setSize({ width: naturalWidth, height: naturalHeight })
  return address ? (
    <img {...shape} src={address} alt="" onLoad={({ currentTarget }) => measure(currentTarget)} />
  ) : (
    <span {...shape} />
  )
}
