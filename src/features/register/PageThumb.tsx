/*
 * Shows a small picture of a photo, with an icon in its place until the worker has cut one or if
 * it fails.
 */
import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { GalleryIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './register.module.css'

/**
 * The cut is made to this size even when isLarge is set, which changes just the styling.
 */
const LONG_SIDE = 400

/** Names tell nobody which page it is: many phones call every photo "image.jpg". */
export function PageThumb({ photo, isLarge }: { photo: File; isLarge?: boolean }) {
  const app = useApp()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const wanted = { turns: 0, area: WHOLE, longSide: LONG_SIDE, quality: 70 } as const
    app
      .get(PhotoWorker)
      .run('cut', photo, wanted)
      .then((small) => {
        // A cut that comes after leaving must not take an address, since the cleanup has already
        // run and nobody would release it.
        if (!small || !isWanted) return
        const taken = app.get(PhotoAddresses).take(small)
        release = taken.release
        setAddress(taken.address)
      })
      // The icon stays.
      .catch(() => {})
    // Until an address is taken, release does nothing, so the cleanup may run at any moment.
    return () => {
      isWanted = false
      release()
    }
  }, [app, photo])
  return (
    <span className={styles.thumb} data-large={isLarge || undefined}>
      {address ? <img src={address} alt="" /> : <GalleryIcon width={24} height={24} aria-hidden="true" />}
    </span>
  )
}
