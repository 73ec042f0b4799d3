import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { useApp } from '#l10n/useApp.ts'
import { GalleryIcon } from '../icons.ts'
import { pdfFirstPage } from './pdfPicture.ts'

interface Props {
  /** Or a PDF: then its first page. */
  photo: Blob
  alt?: string
  /** In pixels: more where the user has to see how sharp it is. */
  longSide?: number
}

/** A small copy of a photo that the phone has: five whole ones would fill its memory. Until it is made, an icon. */
export function PhotoThumb({ photo, alt = '', longSide = 400 }: Props) {
  const app = useApp()
  const [made, setMade] = useState<{ photo: Blob; address: string }>()
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const wanted = { turns: 0, area: WHOLE, longSide, quality: 70 } as const
    const picture = photo.type === 'application/pdf' ? pdfFirstPage(app, photo) : Promise.resolve(photo)
    picture
      .then((whole) => app.get(PhotoWorker).run('cut', whole, wanted))
      .then((small) => {
        if (!small || !isWanted) return
        const taken = app.get(PhotoAddresses).take(small)
        release = taken.release
        setMade({ photo, address: taken.address })
      })
      // The icon stays.
      .catch(() => {})
    return () => {
      isWanted = false
      release()
    }
  }, [app, photo, longSide])
  // A list that knows its photos by their place gives it the next one: the removed one would still stand there.
  const address = made?.photo === photo ? made.address : undefined
  return address ? <img src={address} alt={alt} /> : <GalleryIcon width={24} />
}
