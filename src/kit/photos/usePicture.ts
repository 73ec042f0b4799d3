import { useEffect, useState } from 'react'
import type { App } from '#core/App.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { useApp } from '#l10n/useApp.ts'

export type Shown = 'waiting' | 'failed' | { readonly address: string }

/** A picture made from a file of the phone, for as long as the view stands. Without a path there is none. */
export function usePicture(path: string | undefined, make: (app: App, file: Blob) => Promise<Blob>): Shown {
  const app = useApp()
  const [shown, setShown] = useState<Shown>('waiting')
  useEffect(() => {
    if (path === undefined) return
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
      // Its address leads nowhere any more.
      setShown('waiting')
    }
  }, [app, path, make])
  return shown
}

const asItIs = async (_: App, photo: Blob) => photo

/**
 * The address of the photo itself, to be seen until its smaller copy is made: that takes a slow phone seconds. Only for
 * the one that is looked at, since it fills fifty megabytes.
 */
export function useOriginal(path: string | undefined): string | undefined {
  const shown = usePicture(path, asItIs)
  return path !== undefined && typeof shown === 'object' ? shown.address : undefined
}
