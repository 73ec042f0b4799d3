import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PdfPages.module.css'
import type { PdfPictures } from './PdfPictures.ts'

/** From here on the picture that fills the screen looks soft. */
const SOFT_FROM = 1.3
const SETTLED_MS = 250

interface Props {
  pictures: PdfPictures
  page: number
  /** In CSS pixels, before the zoom. */
  width: number
  zoom: number
  isOnScreen: boolean
}

/** One page: its picture, and over it a sharper one once a zoom has come to rest. */
export function PdfPage({ pictures, page, width, zoom, isOnScreen }: Props) {
  const t = useTexts(photoTexts)
  useEffect(() => pictures.want(page), [pictures, page])
  const whole = usePicture(() => pictures.whole(page), `${page}`)
  const isSoft = zoom > SOFT_FROM && isOnScreen
  const pixels = Math.ceil(width * zoom * devicePixelRatio)
  const sharp = usePicture(isSoft ? () => pictures.sharper(page, pixels) : undefined, `${page} ${pixels}`, SETTLED_MS)
  if (whole === 'failed') return <p className={styles.failed}>{t.fileNotLoaded}</p>
  if (!whole) {
    return (
      <span className={styles.waiting}>
        <Ring size={24} />
      </span>
    )
  }
  return (
    <>
      <img src={whole} alt="" draggable={false} />
      {sharp && sharp !== 'failed' && <img src={sharp} alt="" draggable={false} />}
    </>
  )
}

/** `key`: what is drawn; the last picture stays until the next one is there. */
function usePicture(draw: (() => Promise<Blob>) | undefined, key: string, afterMs = 0): string | undefined {
  const app = useApp()
  const [shown, setShown] = useState<string>()
  const isWanted = draw !== undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: `key` names what `draw` draws
  useEffect(() => {
    if (!draw) return setShown(undefined)
    let hasGone = false
    let release = () => {}
    const cancel = app.platform.clock.after(afterMs, () => {
      draw().then(
        (picture) => {
          if (hasGone) return
          const taken = app.get(PhotoAddresses).take(picture)
          release = taken.release
          setShown(taken.address)
        },
        () => !hasGone && setShown('failed'),
      )
    })
    return () => {
      hasGone = true
      cancel()
      release()
    }
  }, [app, key, isWanted])
  return shown
}
