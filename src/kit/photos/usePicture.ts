import { useEffect, useState } from 'react'
import type { App } from '#core/App.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { useApp } from '#l10n/useApp.ts'

export type Shown = 'waiting' | 'failed' | { readonly address: string }

/** A picture made from a file of the phone, for as long as the view stands. */
export function usePicture(path: string, make: (app: App, file: Blob) => Promise<Blob>): Shown {
  const app = useApp()
  const [shown, setShown] = useState<Shown>('waiting')
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const show = async () => {
      const file = await app.platform.files.read(path)
      if (!file) throw new Error('The file is gone')
      const picture = await make(app, file)
      if (!isWanted) return
      const taken = app.get(PhotoAddresses).take(picture)
      release = taken.release
      setShown({ address: taken.address })
    }
    show().catch(() => isWanted && setShown('failed'))
    return () => {
      isWanted = false
      release()
    }
  }, [app, path, make])
  return shown
}
