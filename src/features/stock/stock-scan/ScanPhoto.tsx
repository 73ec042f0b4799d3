import { useEffect, useState } from 'react'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { useApp } from '#l10n/useApp.ts'

/** A page that lies on the phone; while it can't be shown, nothing. */
export function ScanPhoto({ path, longSide }: { path: string | undefined; longSide: number }) {
  const { files } = useApp().platform
  const [photo, setPhoto] = useState<Blob>()
  useEffect(() => {
    if (!path) return
    let isWanted = true
    files.read(path).then(
      (found) => isWanted && setPhoto(found),
      () => {},
    )
    return () => {
      isWanted = false
    }
  }, [files, path])
  return photo ? <PhotoThumb photo={photo} longSide={longSide} /> : null
}
