/*
 * Reads a file of the phone, has a picture made from it and shows that under an address which is
 * released again afterwards. `usePicture` does the loading and the cleaning up, and leaves the
 * making to the function it is given; `PreviewPhoto` gives it one that reduces the photo, and
 * turns the three outcomes into a ring, a text or the image.
 */
import { useEffect, useState } from 'react'
import type { App } from '#core/App.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** Sharp when drawn twice as large; a camera's own photo would take fifty megabytes of memory. */
const SIDE = 2000

export type Shown = 'waiting' | 'failed' | { readonly address: string }

/** A picture made from a file of the phone, for as long as the view stands. */
export function usePicture(path: string, make: (app: App, file: Blob) => Promise<Blob>): Shown {
  const app = useApp()
  const [shown, setShown] = useState<Shown>('waiting')
  // `make` must stay the same function between renders. One written inline would be new at each
  // render, so each finished picture would set the state, render again and start the reading anew,
  // without end.
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const show = async () => {
      const file = await app.platform.files.read(path)
      if (!file) throw new Error('The file is gone')
      const picture = await make(app, file)
      // If the view has gone or `path` has changed meanwhile, the cleanup has already run. An
      // address taken now would have nobody left to release it.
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

/**
 * Stands outside the component so that it stays the same function at each render, as the effect in
 * `usePicture` needs.
 */
const forScreen = (app: App, photo: Blob) => reducePhoto(app.get(PhotoWorker), photo, { width: SIDE, height: SIDE })

export function PreviewPhoto({ path }: { path: string }) {
  const { photoNotLoaded } = useTexts(photoTexts)
  const shown = usePicture(path, forScreen)
  if (shown === 'failed') return <p>{photoNotLoaded}</p>
  return shown === 'waiting' ? <Ring size={24} /> : <img src={shown.address} alt="" />
}
